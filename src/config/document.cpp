// Reads and writes "Client.msgp", the document that holds all tables.

#include "config/tables.h"

#include "core/formats/data_error.h"
#include "core/formats/msgpack.h"

#include <limits>

namespace config {

// Seconds from the first day of the year 1 to that of 1970, and to that of 10000.
static constexpr std::int64_t secondsTo1970 = DateTime::secondsTo1970, secondsTo10000 = 315'537'897'600;

// One byte of a document can ask for a whole row. The real tables take a small part of this.
static constexpr std::size_t mostMemory = 256 << 20;

// Takes the first byte as the highest: 01 02 gives 1 * 256 + 2 = 258. The cast to unsigned char
// keeps a byte of 0x80 or more from being widened as a negative number, which would set all higher
// bits. More than 8 bytes would push the first ones out.
static std::uint64_t bigEndian(std::string_view bytes) {
    std::uint64_t number = 0;
    for (const char byte : bytes) number = number << 8 | static_cast<unsigned char>(byte);
    return number;
}

// A timestamp has 4 bytes of seconds, 30 bits of nanoseconds and 34 of seconds, or 4 bytes and 8.
static bool readTimestamp(const MsgpackValue& value, DateTime& date) {
    // MessagePack reserves the extension type -1 for timestamps.
    if (value.kind != MsgpackValue::Extension || value.number != -1) return false;
    std::int64_t seconds = 0, nanoseconds = 0;
    const std::string_view bytes = value.bytes;
    if (bytes.size() == 4) {
        seconds = std::int64_t(bigEndian(bytes));
    } else if (bytes.size() == 8) {
        // The upper 30 of the 64 bits are nanoseconds, the lower 34 are seconds.
        nanoseconds = std::int64_t(bigEndian(bytes) >> 34);
        seconds = std::int64_t(bigEndian(bytes) & 0x3'ffff'ffff);
    } else if (bytes.size() == 12) {
        nanoseconds = std::int64_t(bigEndian(bytes.substr(0, 4)));
        // These 8 bytes are signed, so a date before 1970 comes out negative here.
        seconds = std::int64_t(bigEndian(bytes.substr(4)));
    } else {
        return false;
    }
    // The check must precede the multiplication below, which could overflow with unchecked
    // seconds. Nanoseconds need it too, as 30 bits can hold up to 1,073,741,823.
    if (seconds < -secondsTo1970 || seconds >= secondsTo10000 - secondsTo1970 || nanoseconds > 999'999'999)
        return false;
    // A tick is 100 nanoseconds, so 1,550 nanoseconds count as 15 ticks and the rest is dropped.
    date.ticks = (seconds + secondsTo1970) * 10'000'000 + nanoseconds / 100;
    return true;
}

// The counterpart of readTimestamp: it picks the shortest of the three forms that holds the date
// exactly. Half a second after the start of 1970 has nanoseconds, so it takes 8 bytes, while a
// whole second there takes 4.
static std::string timestampBytes(DateTime date) {
    const std::int64_t seconds = date.ticks / 10'000'000 - secondsTo1970;
    // Ticks count from the year 1, so this remainder is not negative even where the seconds since
    // 1970 are.
    const std::int64_t nanoseconds = date.ticks % 10'000'000 * 100;
    std::string bytes;
    // Writes the highest byte first. The condition has already lowered size when the body runs, so
    // a size of 4 shifts by 24, 16, 8 and 0.
    const auto append = [&](std::uint64_t number, int size) {
        while (size--) bytes += char(number >> 8 * size);
    };
    // Seconds before 1970 or beyond 34 bits fit only the 12-byte form, which puts the nanoseconds
    // first.
    if (seconds < 0 || seconds > 0x3'ffff'ffff) {
        append(std::uint64_t(nanoseconds), 4);
        append(std::uint64_t(seconds), 8);
    } else if (nanoseconds || seconds > 0xffff'ffff) {
        append(std::uint64_t(nanoseconds) << 34 | std::uint64_t(seconds), 8);
    } else {
        append(std::uint64_t(seconds), 4);
    }
    return bytes;
}

static bool isInt(const MsgpackValue& value) {
    return value.kind == MsgpackValue::Int && value.number >= std::numeric_limits<int>::min() &&
        value.number <= std::numeric_limits<int>::max();
}

// An int column takes no fraction, not even 3.0; a column of fractions takes whole numbers.
static bool readValue(const MsgpackValue& value, const Column& column, void* row) {
    const bool number =
        value.kind == MsgpackValue::Int || value.kind == MsgpackValue::Huge || value.kind == MsgpackValue::Float;
    switch (column.type) {
    case ColumnType::Int:
        // The comma makes the result true after storing, even when the stored value is 0. A value
        // of the wrong kind leaves the cell as it was.
        return isInt(value) && (column.in<int>(row) = int(value.number), true);
    case ColumnType::Long:
        return value.kind == MsgpackValue::Int && (column.in<std::int64_t>(row) = value.number, true);
    case ColumnType::Float:
        return number && (column.in<float>(row) = float(value.fraction), true);
    case ColumnType::Double:
        return number && (column.in<double>(row) = value.fraction, true);
    case ColumnType::Bool:
        return value.kind == MsgpackValue::Bool && (column.in<bool>(row) = value.number, true);
    case ColumnType::DateTime:
        return readTimestamp(value, column.in<DateTime>(row));
    case ColumnType::Text:
        break;
    }
    // Only text columns take nil, and it makes the cell absent rather than empty. In a column of
    // another type nil counts as a wrong value.
    if (value.kind == MsgpackValue::Nil) return column.in<TextCell>(row) = TextCell(), true;
    return value.kind == MsgpackValue::Text && (column.in<TextCell>(row) = TextCell(value.bytes), true);
}

namespace {

// Builds the tables while the document is read. What comes next in it is what `next` expects.
class DocumentReader : public MsgpackVisitor {
public:
    // Made when the outermost map begins, so a document that is just nil leaves it null.
    std::unique_ptr<GameTables> result;

    void value(const MsgpackValue& value) override {
        if (skipped) return;
        switch (next) {
        case Next::Document:
            if (value.kind != MsgpackValue::Nil) fail("is no map");
            return;
        case Next::EntryName:
            return findEntry(nameIn(value));
        case Next::Entry:
            return readEntry(value);
        case Next::Key:
            return readKey(value);
        case Next::Rows:
            // The key has already been added, so with nil it stays in the table without rows.
            if (value.kind != MsgpackValue::Nil) fail("has a key without a row");
            next = Next::Key;
            return;
        case Next::ListedRow: // a gap in a list is closed, so that no reader falls into it
            if (value.kind != MsgpackValue::Nil) fail("has a list of something else than rows");
            return;
        case Next::ColumnName:
            column = findColumn(nameIn(value));
            next = Next::Column;
            return;
        case Next::Column:
            // Without a column the name was unknown and its plain value is dropped here. A map or
            // list under such a name is passed over by counting in skipped instead.
            if (column && !readValue(value, *column, row.get()))
                fail("has a wrong value in the column " + std::string(column->name));
            next = Next::ColumnName;
        }
    }

    // Decides by `next` what the map is: the whole document, the keys of a table, or a row. A
    // settings table has no keys, so its entry is itself the row. In other tables a row stands
    // directly under its key or, if the table is a list, inside the key's list.
    void beginMap() override {
        if (skipped || isUnknown()) return void(++skipped);
        if (next == Next::Document) {
            result = std::make_unique<GameTables>();
            next = Next::EntryName;
        } else if (next == Next::Entry && table && !table->info->isSettings()) {
            next = Next::Key;
        } else if ((next == Next::Entry && table) || (next == Next::Rows && !table->info->isList) ||
            next == Next::ListedRow) {
            // Counted before the row is made, so that the limit stops the reading before the
            // memory is taken. Even an empty map costs a full row.
            reserve(table->info->record.size + sizeof(RowPtr));
            row = table->info->record.make();
            expected = 0;
            next = Next::ColumnName;
        } else {
            fail("has a map in a wrong place");
        }
    }

    void endMap() override {
        if (skipped) return endSkipped();
        // Only a row expects a column name at its end. Otherwise the map of a table or of the
        // document has ended, and both lead back to EntryName.
        if (next == Next::ColumnName) {
            // The key was added earlier, by readKey or, for settings, by findEntry. The next
            // beginMap makes a new row in place of the one moved away.
            table->addRow(std::move(row));
            next = table->info->isSettings() ? Next::EntryName : table->info->isList ? Next::ListedRow : Next::Key;
        } else {
            next = Next::EntryName;
        }
    }

    // The one place for a list that is read is under a key of a list table; its nil elements are
    // dropped by value().
    void beginList() override {
        if (skipped || isUnknown()) return void(++skipped);
        if (next != Next::Rows || !table->info->isList) fail("has a list in a wrong place");
        next = Next::ListedRow;
    }

    void endList() override {
        if (skipped) return endSkipped();
        next = Next::Key;
    }

private:
    enum class Next { Document, EntryName, Entry, Key, Rows, ListedRow, ColumnName, Column };

    Next next = Next::Document;
    int skipped = 0; // how deep we are in a value that nobody reads
    // Set while the entry "ver" is read, so that isUnknown does not take it for an entry to skip.
    bool isVersion = false;
    // The table of the entry named last, null if that name is no table's. It also tells fail()
    // what to blame.
    Table* table = nullptr;
    RowPtr row;
    // Null when the record lacks the name just read; the value after it is then ignored.
    const Column* column = nullptr;
    std::size_t expected = 0; // rows mostly list their columns in our order
    std::size_t memory = 0;   // bytes of the keys and rows so far

    [[noreturn]] void fail(const std::string& what) const {
        throw DataError((table ? "the table " + std::string(table->info->name) : "the document") + " " + what);
    }

    // The sum only grows: a table that starts anew does not give back what its first rows were
    // counted for.
    void reserve(std::size_t bytes) {
        if ((memory += bytes) > mostMemory) fail("has more rows than anybody expects");
    }

    // True just where a value is due whose name meant nothing. A map under "ver" is therefore not
    // skipped but fails in beginMap.
    bool isUnknown() const {
        return (next == Next::Entry && !table && !isVersion) || (next == Next::Column && !column);
    }

    // While a value is skipped `next` stays untouched, so it still tells whether the value stood
    // under an entry or a column. With a map inside a map, skipped goes 1, 2, 1, 0, and only the
    // last step moves on.
    void endSkipped() {
        if (--skipped) return;
        next = next == Next::Entry ? Next::EntryName : Next::ColumnName;
    }

    std::string_view nameIn(const MsgpackValue& value) const {
        if (value.kind != MsgpackValue::Text && value.kind != MsgpackValue::Nil) fail("has a name that is no text");
        return value.bytes;
    }

    // A table that comes twice starts anew.
    void findEntry(std::string_view name) {
        isVersion = name == "ver";
        table = result->table(name);
        if (table) {
            *table = Table(*table->info);
            // The document gives settings no key, so their single row is kept under 0. If the
            // entry is nil, the key remains without a row.
            if (table->info->isSettings()) table->addKey(0);
        }
        next = Next::Entry;
    }

    // Takes an entry that is neither map nor list. Nil leaves a table without rows, and a plain
    // value under an unknown name is ignored.
    void readEntry(const MsgpackValue& value) {
        if (table && value.kind != MsgpackValue::Nil) fail("is no map");
        if (isVersion) {
            if (value.kind != MsgpackValue::Text && value.kind != MsgpackValue::Nil)
                fail("has a version that is no text");
            result->ver = value.kind == MsgpackValue::Nil ? TextCell() : TextCell(value.bytes);
        }
        next = Next::EntryName;
    }

    void readKey(const MsgpackValue& value) {
        const bool isText = table->info->hasTextKey();
        if (isText ? value.kind != MsgpackValue::Text : !isInt(value)) fail("has a key of the wrong kind");
        reserve(sizeof(Table::Entry));
        // addKey returns false for a key that the table already has, and the whole reading fails
        // then.
        if (!(isText ? table->addKey(value.bytes) : table->addKey(int(value.number))))
            fail("has the key " + (isText ? std::string(value.bytes) : std::to_string(value.number)) + " twice");
        next = Next::Rows;
    }

    // Tries the column after the last one found before it searches by name. With columns a, b, c
    // and a row that lists only a and c, a moves expected to 1; b stands there, so c is searched,
    // found at 2, and expected becomes 3. An unknown name leaves expected as it is.
    const Column* findColumn(std::string_view name) {
        const std::vector<Column>& columns = table->info->record.columns;
        if (expected >= columns.size() || columns[expected].name != name) {
            const Column* found = table->info->record.column(name);
            if (!found) return nullptr;
            // The subtraction holds because column() returns a pointer into this same vector.
            expected = std::size_t(found - columns.data());
        }
        return &columns[expected++];
    }
};

// Writes each column, defaults included, in the forms that readValue accepts. The count announced
// first must equal the pairs that follow, or a reader loses its place.
void writeRow(MsgpackWriter& to, const Record& record, const void* row) {
    to.map(std::uint32_t(record.columns.size()));
    for (const Column& column : record.columns) {
        to.text(column.name);
        switch (column.type) {
        case ColumnType::Int:
            to.integer(column.in<int>(row));
            break;
        case ColumnType::Long:
            to.integer(column.in<std::int64_t>(row));
            break;
        case ColumnType::Float:
            to.number(column.in<float>(row));
            break;
        case ColumnType::Double:
            to.number(column.in<double>(row));
            break;
        case ColumnType::Bool:
            to.boolean(column.in<bool>(row));
            break;
        case ColumnType::DateTime:
            to.extension(-1, timestampBytes(column.in<DateTime>(row)));
            break;
        case ColumnType::Text:
            const TextCell& text = column.in<TextCell>(row);
            // Nil keeps an absent text apart from an empty one when the document is read again.
            text.absent() ? to.nil() : to.text(text);
        }
    }
}

// Writes the nesting that DocumentReader expects: settings as a bare row, other tables as a map
// from key to row or to a list of rows.
void writeTable(MsgpackWriter& to, const Table& table) {
    const TableInfo& info = *table.info;
    if (!info.isSettings()) to.map(std::uint32_t(table.entries().size()));
    for (const Table::Entry& entry : table.entries()) {
        if (info.hasTextKey())
            to.text(entry.text);
        else if (!info.isSettings())
            to.integer(entry.number);
        if (info.isList) to.list(std::uint32_t(entry.count));
        const RowRange rows = table.rows(entry);
        for (std::size_t i = 0; i < rows.count; ++i) writeRow(to, info.record, rows.first[i].get());
        // A key in a map needs a value, so one without a row gets nil. A list table has already
        // written an empty list.
        if (!info.isList && !entry.count) to.nil();
    }
    // Settings that were never read have not even the key 0, yet their name is already written and
    // needs a value.
    if (info.isSettings() && table.entries().empty()) to.nil();
}

} // namespace

// Returns null for a document that is nil and throws DataError when the content does not fit the
// tables. The move must be spelled out because result is a member, not a local variable.
std::unique_ptr<GameTables> readDocument(std::string_view bytes) {
    DocumentReader reader;
    readMsgpack(bytes, reader);
    return std::move(reader.result);
}

std::string writeDocument(const GameTables& tables) {
    MsgpackWriter to;
    // The extra entry is "ver", which the loop writes right after the table "glc2". The count is
    // right only while exactly one table has that name.
    to.map(std::uint32_t(tables.tables.size() + 1));
    for (const Table& table : tables.tables) {
        to.text(table.info->name);
        writeTable(to, table);
        if (table.info->name != "glc2") continue;
        to.text("ver");
        tables.ver.absent() ? to.nil() : to.text(tables.ver);
    }
    return to.bytes;
}

} // namespace config
