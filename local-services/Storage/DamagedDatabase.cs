using System.Buffers;
using System.Buffers.Binary;
using System.Text;
using Microsoft.Data.Sqlite;

namespace Kelvo.LocalServices;

/// <summary>
/// Reads the rows of a damaged SQLite file straight from its pages, so that a damaged page takes only its own rows with it.
/// </summary>
internal sealed class DamagedDatabase(byte[] file)
{
    private const int PageSize = 4096;
    private const byte InteriorPage = 5;
    private const byte LeafPage = 13;

    private static readonly Encoding Utf8 = new UTF8Encoding(false, throwOnInvalidBytes: true);

    private readonly HashSet<int> named = [];

    private int PageCount => file.Length / PageSize;

    /// <summary>Copies every row that can be read into an empty database with the schema that the file was made with.</summary>
    public void CopyTo(SqliteConnection successor)
    {
        // The schema is always written first, so each table begins on the same page in every file.
        var tables = successor.Query<(string Name, int Root)>(
            "SELECT name, rootpage FROM sqlite_schema WHERE type = 'table' AND name NOT LIKE 'sqlite%'")
            .Select(table => new Table(table.Name, successor.Query<Column>(
                "SELECT type = 'TEXT' AS IsText, \"notnull\" = 0 AS IsOptional, pk AND type = 'INTEGER' AS IsRowId "
                + "FROM pragma_table_info(@Name)", new { table.Name }).AsList(), table.Root))
            .ToList();
        foreach (var table in tables)
            ReadTree(table, table.Root);

        // No page names those that were below a damaged one. Free pages must be left out: they hold deleted rows.
        if (FreePages() is { } free)
        {
            foreach (var row in Enumerable.Range(2, PageCount - 1).Except(named).Except(free).SelectMany(RowsOn))
                tables.Find(table => table.IsDamaged && table.TryAdd(row));
        }

        tables.ForEach(table => table.Insert(successor));
    }

    private void ReadTree(Table table, int page)
    {
        if (!named.Add(page))
            return;

        if (TypeOf(page) == InteriorPage && ChildrenOf(page) is var children && children.TrueForAll(IsPage))
            children.ForEach(child => ReadTree(table, child));
        else if (TypeOf(page) == LeafPage)
            RowsOn(page).ForEach(row => table.TryAdd(row));
        else
            table.IsDamaged = true;
    }

    private bool IsPage(int page) => page > 1 && page <= PageCount;

    private int StartOf(int page) =>
        IsPage(page) ? (page - 1) * PageSize : throw new InvalidDataException($"There is no page {page}.");

    private byte TypeOf(int page) => IsPage(page) ? file[StartOf(page)] : default;

    private int Number(int position) => BinaryPrimitives.ReadInt32BigEndian(file.AsSpan(position));

    /// <summary>The places of a page's cells, which follow its head.</summary>
    private List<int> CellsOf(int page, int headLength)
    {
        var start = StartOf(page);
        var count = BinaryPrimitives.ReadUInt16BigEndian(file.AsSpan(start + 3));
        return Enumerable.Range(0, Math.Min(count, (PageSize - headLength) / 2))
            .Select(cell => BinaryPrimitives.ReadUInt16BigEndian(file.AsSpan(start + headLength + (2 * cell))))
            .Where(offset => offset < PageSize - 4)
            .Select(offset => start + offset)
            .ToList();
    }

    private List<int> ChildrenOf(int page) => [.. CellsOf(page, 12).Select(Number), Number(StartOf(page) + 8)];

    private List<Row> RowsOn(int page) =>
        TypeOf(page) == LeafPage ? CellsOf(page, 8).Select(TryReadRow).OfType<Row>().ToList() : [];

    /// <summary>The pages that are not in use; null when that can't be told.</summary>
    private HashSet<int>? FreePages()
    {
        if (PageCount == 0 || !file.AsSpan().StartsWith("SQLite format 3\0"u8))
            return null;

        var free = new HashSet<int>();
        for (var list = Number(32); list != 0; list = Number(StartOf(list)))
        {
            if (!IsPage(list) || !free.Add(list) || Number(StartOf(list) + 4) is < 0 or > (PageSize / 4) - 2)
                return null;

            for (var i = 0; i < Number(StartOf(list) + 4); i++)
                free.Add(Number(StartOf(list) + 8 + (4 * i)));
        }

        return free;
    }

    private Row? TryReadRow(int position)
    {
        try
        {
            return ReadRow(position);
        }
        catch (Exception error) when (error is InvalidDataException or ArgumentException or IndexOutOfRangeException)
        {
            return null;
        }
    }

    private Row ReadRow(int position)
    {
        // SQLite's documentation describes all of this under "Database File Format".
        var length = Varint(file, ref position);
        var id = Varint(file, ref position);
        if (length < 0 || length > file.Length)
            throw new InvalidDataException("The row is longer than the file.");

        // A long row goes on in a chain of other pages, and how much of it lies here is fixed. It stays empty from the first of
        // them that is damaged, which shows in the number of the next.
        const int Most = PageSize - 35;
        const int Least = ((PageSize - 12) * 32 / 255) - 23;
        var fitting = Least + ((length - Least) % (PageSize - 4));
        var filled = (int)(length <= Most ? length : fitting <= Most ? fitting : Least);
        var record = new byte[length];
        file.AsSpan(position, filled).CopyTo(record);
        for (var page = filled < length ? Number(position + filled) : 0; IsPage(page);)
        {
            var rest = record.AsSpan(filled);
            var next = Number(StartOf(page));
            if (rest.Length > PageSize - 4 ? !IsPage(next) : next != 0)
                break;

            var part = file.AsSpan(StartOf(page) + 4, Math.Min(rest.Length, PageSize - 4));
            part.CopyTo(rest);
            filled += part.Length;
            page = next;
        }

        return new Row(id, ReadValues(record));
    }

    private static List<object?> ReadValues(byte[] record)
    {
        var position = 0;
        var headEnd = Varint(record, ref position);
        var types = new List<long>();
        while (position < headEnd)
            types.Add(Varint(record, ref position));

        var values = types.ConvertAll(type => ReadValue(record, type, ref position));
        return position == record.Length ? values : throw new InvalidDataException("The row is not as long as its head says.");
    }

    private static object? ReadValue(byte[] record, long type, ref int position)
    {
        // Our columns hold texts and whole numbers only.
        var length = type switch
        {
            0 or 8 or 9 => 0,
            >= 1 and <= 4 => (int)type,
            5 => 6,
            6 => 8,
            >= 13 when type % 2 == 1 => checked((int)Math.Min((type - 13) / 2, int.MaxValue)),
            _ => throw new InvalidDataException("The row has a value of another type."),
        };
        var bytes = record.AsSpan(position, length);
        position += length;
        if (type >= 13)
            return ReadText(bytes);

        if (type is 0)
            return null;

        if (type is 8 or 9)
            return type - 8;

        var number = (long)(sbyte)bytes[0];
        foreach (var next in bytes[1..])
            number = (number << 8) | next;

        return number;
    }

    /// <summary>A text that has lost its end may stop within a letter.</summary>
    private static string ReadText(ReadOnlySpan<byte> bytes)
    {
        var text = bytes.TrimEnd((byte)0);
        if (text.Length < bytes.Length && Rune.DecodeLastFromUtf8(text, out _, out var part) != OperationStatus.Done)
            text = text[..^part];

        return Utf8.GetString(text);
    }

    private static long Varint(byte[] bytes, ref int position)
    {
        var number = 0L;
        for (var i = 0; i < 8; i++)
        {
            var next = bytes[position++];
            number = (number << 7) | (next & 0x7FL);
            if (next < 0x80)
                return number;
        }

        return (number << 8) | bytes[position++];
    }

    private sealed record Row(long Id, List<object?> Values);

    private sealed class Column
    {
        public bool IsText { get; init; }

        public bool IsOptional { get; init; }

        /// <summary>The row's own number stands for its value.</summary>
        public bool IsRowId { get; init; }

        public bool Takes(object? value) => value is null ? IsOptional || IsRowId : value is string == IsText;
    }

    private sealed class Table(string name, List<Column> columns, int root)
    {
        private readonly SortedDictionary<long, List<object?>> rows = [];

        public int Root => root;

        /// <summary>A page of its tree is lost, so others may be hidden behind that.</summary>
        public bool IsDamaged { get; set; }

        public bool TryAdd(Row row) =>
            row.Values.Count == columns.Count
            && columns.Zip(row.Values).All(cell => cell.First.Takes(cell.Second))
            && rows.TryAdd(row.Id, row.Values);

        public void Insert(SqliteConnection successor)
        {
            var places = string.Join(", ", columns.Select((_, column) => $"@c{column}"));
            foreach (var (id, values) in rows)
            {
                var cells = new DynamicParameters();
                foreach (var (index, column) in columns.Index())
                    cells.Add($"c{index}", column.IsRowId ? id : values[index]);

                successor.Execute($"INSERT OR REPLACE INTO {name} VALUES ({places})", cells);
            }
        }
    }
}
