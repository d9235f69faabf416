#include <fstream>
#include <gtest/gtest.h>
#include <sstream>

// Players read them in the panels of the account layer, and on pages that the login opens.
TEST(Documents, SayTheSameInTheGameAndOnTheirPages) {
    for (const auto& [panel, file] : {std::pair("PolicyPanel", "privacy"), std::pair("AgreementPanel", "agreement")}) {
        std::ostringstream page;
        page << std::ifstream(SOURCE_DIR "/server/files/" + std::string(file) + ".html").rdbuf();
        std::ifstream lines(SOURCE_DIR "/assets/windows/" + std::string(panel) + ".window");
        int texts = 0;
        for (std::string line; std::getline(lines, line);) {
            const std::size_t begin = line.find('"') + 1;
            if (!begin) continue;
            std::string words = line.substr(begin, line.rfind('"') - begin);
            const std::string_view one = "一", mark = "、";
            if (words.find(mark) == one.size()) words.erase(0, one.size() + mark.size()); // the page counts by itself
            EXPECT_NE(page.str().find('>' + words + '<'), std::string::npos) << words;
            ++texts;
        }
        EXPECT_GT(texts, 5) << panel;
    }
}
