#pragma once

#include "engine/widgets/graphic.h"
#include "engine/widgets/ui.h"

#include <optional>

// The chapters of the main line: islands in the sky, joined by paths, with the player on the newest one. A chapter that
// the server has just unlocked is revealed once, when `playChapterAni` allows it.
class ChapterMap : public Ui {
public:
    bool playChapterAni = false;

    void build();
    void toChapterOf(int gateID); // goes there and opens the list of its stages

protected:
    void created() override;
    void frame() override;
    void hidden() override;

private:
    struct Reveal {
        int node;
        float lineMaxDis, lineCurDis = 0, lineWaitTime = 1;
        bool isShown = false; // all that is left is the end of its animation
    };

    Widget& widget(const char* group, int number) const;
    Vec2 placeOf(int number) const;
    void showNode(int number, bool visible) const;
    void fillNode(int number, int chapterId);
    void moveTo(int number) const;
    float connect(int number) const;
    void showStages(int number, int chapterId) const;
    void finishLine();

    std::optional<Reveal> reveal;
    int revealed = 0; // the chapter of this visit; the server may not know yet
};

// A path of light dots from the left end of its widget to the right one.
class DottedPath : public Copied<DottedPath, Graphic> {
public:
    DottedPath() { takesHits = false; }
    void draw(Painter& painter, const Placing& placing, const Box& box, float alpha, bool grey) override;
};
