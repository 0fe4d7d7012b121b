/*
 * Turns JSON text into objects of a given type by reflection and gathers what doesn't fit as
 * messages. Read parses the text into a tree of nodes, and Convert picks a reader by the target
 * type; the readers of records, lists and tables call Convert again for their parts. A value that
 * doesn't fit adds a line to Problems and becomes null while the reading goes on, so one pass can
 * report several problems. Add derives line numbers from the json field, so that must hold the
 * very bytes in which the nodes' places count.
 */
using System.Collections;
using System.Globalization;
using System.Numerics;
using System.Reflection;
using System.Runtime.CompilerServices;
using System.Text.Json;

namespace Quorvane.Data;

/// <summary>Fills records with the values of one JSON file and writes down what doesn't fit.</summary>
sealed class DataBinder(string fileName)
{
    byte[] json = [];

    /// <summary>One line each, with file, line, what is wrong and what to do.</summary>
    public List<string> Problems { get; } = [];

    /// <summary>
    /// The result counts only while Problems is empty: a record with bad fields still comes back,
    /// partly filled. Problems isn't cleared here, so each reading wants a binder of its own.
    /// </summary>
    public object? Read(ReadOnlySpan<byte> text, Type type)
    {
        // A byte order mark is cut off before parsing, so that places count from the same first
        // byte as Add does.
        json = text.StartsWith("\uFEFF"u8) ? text[3..].ToArray() : text.ToArray();
        try
        {
            DataNode root = DataNode.Parse(json);
            return Convert(root, type, new Subject(Path.GetFileNameWithoutExtension(fileName), ""));
        }
        catch (JsonException e)
        {
            // The exception's text ends with its position, which the message already gives as file
            // and line. LineNumber counts from zero, hence the 1 added below.
            string reason = e.Message.Split(" LineNumber:")[0].TrimEnd('.');
            Problems.Add($"{fileName}:{e.LineNumber + 1}: this is not valid JSON ({reason}); correct it here or just above.");
            return null;
        }
    }

    /// <summary>
    /// The order matters: a dictionary is a class too, so lists and tables must be recognised
    /// before the record case takes what is left. For a text or a truth value, a node of another
    /// kind falls through to Misfit; the other readers judge the kind themselves.
    /// </summary>
    object? Convert(DataNode node, Type type, Subject subject)
    {
        if (Nullable.GetUnderlyingType(type) is { } inner)
            return node.Kind == DataKind.Nothing ? null : Convert(node, inner, subject);

        if (type == typeof(string) && node.Kind == DataKind.Text)
            return node.Text;
        if (type == typeof(bool) && node.Kind == DataKind.Truth)
            return node.Truth;
        if (type.IsEnum)
            return ReadChoice(node, type, subject);
        if (IsNumber(type))
            return ReadNumber(node, type, subject);
        if (type == typeof(Vector2) || type == typeof(Vector3))
            return ReadVector(node, type, subject);
        if (ItemTypeOf(type) is { } itemType)
            return ReadList(node, type, itemType, subject);
        if (TableTypesOf(type) is [var keyType, var valueType])
            return ReadTable(node, keyType, valueType, subject);
        if (type != typeof(string) && type != typeof(bool) && node.Kind == DataKind.Table)
            return ReadRecord(node, type, subject);

        return Misfit(node, type, subject);
    }

    object? ReadRecord(DataNode node, Type type, Subject subject)
    {
        // Entries of a list have no key, so a name of their own makes the better message.
        foreach (var (name, _, value) in node.Fields)
        {
            // An entry known as item [3] of a list is from here on called by its own name. That
            // empties Field, so a second "id" or "name" changes nothing.
            if (name is "id" or "name" && value.Kind == DataKind.Text && subject.Field.EndsWith(']'))
                subject = new Subject(value.Text, "");
        }

        // This needs a parameterless constructor and doesn't enforce required members, so the last
        // loop looks for them.
        object record = Activator.CreateInstance(type)!;
        PropertyInfo[] properties = [.. type.GetProperties().Where(p => p.SetMethod is { IsPublic: true })];
        var given = new HashSet<string>();
        foreach (var (name, place, value) in node.Fields)
        {
            PropertyInfo? property = Array.Find(properties, p => FieldName(p) == name);
            if (property == null)
            {
                Add(place, $"{subject} has no field \"{name}\"; {Suggest(name, properties.Select(FieldName))}.");
                continue;
            }

            // A name counts as given even if its value turns out wrong, so a bad required field
            // isn't reported as lacking too.
            if (!given.Add(name))
            {
                Add(place, $"{subject} has \"{name}\" twice; keep one.");
                continue;
            }

            int problemsBefore = Problems.Count;
            object? converted = value.Kind == DataKind.Nothing && MayBeNothing(property)
                ? null
                : Convert(value, property.PropertyType, subject.With(name));
            // A problem anywhere inside the value leaves the property at its default and skips its
            // rules.
            if (Problems.Count > problemsBefore)
                continue;
            foreach (DataRuleAttribute rule in property.GetCustomAttributes<DataRuleAttribute>())
                Check(rule, value, converted, subject.With(name));
            property.SetValue(record, converted);
        }

        foreach (PropertyInfo property in properties)
        {
            if (property.IsDefined(typeof(RequiredMemberAttribute)) && !given.Contains(FieldName(property)))
                Add(node.Place, $"{subject} lacks \"{subject.With(FieldName(property)).Field}\"; add {Describe(property.PropertyType)}.");
        }

        return record;
    }

    void Check(DataRuleAttribute rule, DataNode node, object? value, Subject subject)
    {
        // A number rule on a list bounds its elements, so that the message can name the one at
        // fault, such as spread[2].
        if (value is IList items && rule is NumberRuleAttribute)
        {
            for (int i = 0; i < items.Count; i++)
                Check(rule, node.Items[i], items[i], subject.Item(i));
        }
        else if (value != null && rule.Remedy(value) is { } remedy)
        {
            Add(node.Place, $"{subject} has {subject.Field} {node}; give {remedy}.");
        }
    }

    object? ReadNumber(DataNode node, Type type, Subject subject)
    {
        if (node.Kind != DataKind.Number)
            return Misfit(node, type, subject);
        if (type == typeof(float) || type == typeof(double))
        {
            double number = double.Parse(node.Text, CultureInfo.InvariantCulture);
            // The range is judged in the target type: 1e39 is finite as a double but infinite as a
            // float.
            bool fits = type == typeof(float) ? float.IsFinite((float)number) : double.IsFinite(number);
            return fits ? System.Convert.ChangeType(number, type, CultureInfo.InvariantCulture) : Misfit(node, type, subject);
        }

        try
        {
            // Decimal holds 64-bit integers exactly, which a double can't. 3.0 and 1e2 pass as
            // whole numbers, 2.5 doesn't; 300 for a byte overflows in ChangeType and ends as a
            // misfit.
            decimal number = decimal.Parse(node.Text, NumberStyles.Float, CultureInfo.InvariantCulture);
            return type == typeof(decimal) || decimal.IsInteger(number) ? System.Convert.ChangeType(number, type, CultureInfo.InvariantCulture) : Misfit(node, type, subject);
        }
        catch (OverflowException)
        {
            return Misfit(node, type, subject);
        }
    }

    object? ReadChoice(DataNode node, Type type, Subject subject)
    {
        string[] names = Enum.GetNames(type);
        // Enum.Parse alone would also take a number in quotes, such as "1", so the text must first
        // equal a name, letter case included.
        if (node.Kind == DataKind.Text && names.Contains(node.Text))
            return Enum.Parse(type, node.Text);
        Add(node.Place, $"{subject} has {subject.Field} {node}; give one of {string.Join(", ", names.Select(n => $"\"{n}\""))}.");
        return null;
    }

    object? ReadVector(DataNode node, Type type, Subject subject)
    {
        int length = type == typeof(Vector2) ? 2 : 3;
        if (node.Kind != DataKind.List || node.Items.Count != length || node.Items.Exists(i => i.Kind != DataKind.Number))
            return Misfit(node, type, subject);
        Span<float> numbers = stackalloc float[length];
        for (int i = 0; i < length; i++)
        {
            if (ReadNumber(node.Items[i], typeof(float), subject) is not float number)
                return null;
            numbers[i] = number;
        }

        return length == 2 ? new Vector2(numbers) : new Vector3(numbers);
    }

    object? ReadList(DataNode node, Type type, Type itemType, Subject subject)
    {
        if (node.Kind != DataKind.List)
            return Misfit(node, type, subject);
        var items = (IList)Activator.CreateInstance(typeof(List<>).MakeGenericType(itemType))!;
        for (int i = 0; i < node.Items.Count; i++)
        {
            object? item = Convert(node.Items[i], itemType, subject.Item(i));
            // A failed item has already left its problem. Adding its null to a list of value types
            // would throw.
            if (item != null)
                items.Add(item);
        }

        if (!type.IsArray)
            return items;
        var array = Array.CreateInstance(itemType, items.Count);
        items.CopyTo(array, 0);
        return array;
    }

    /// <summary>Its keys are texts, or the names of an enumeration.</summary>
    object? ReadTable(DataNode node, Type keyType, Type valueType, Subject subject)
    {
        if (node.Kind != DataKind.Table)
            return Misfit(node, typeof(IDictionary), subject);
        var table = (IDictionary)Activator.CreateInstance(typeof(Dictionary<,>).MakeGenericType(keyType, valueType))!;
        // A record or a table under a key is called by that key, so a message says that "rifle"
        // has recoil.up; a plain value stays a field of the surrounding subject.
        bool holdsRecords = Describe(valueType) == "an object";
        foreach (var (name, place, value) in node.Fields)
        {
            object key = name;
            if (keyType.IsEnum)
            {
                string[] names = Enum.GetNames(keyType);
                if (!names.Contains(name))
                {
                    Add(place, $"{subject} has a field \"{name}\" that {subject.Field} doesn't know; {Suggest(name, names)}.");
                    continue;
                }

                key = Enum.Parse(keyType, name);
            }

            if (table.Contains(key))
            {
                Add(place, $"{subject} has \"{name}\" twice; keep one.");
                continue;
            }

            table[key] = Convert(value, valueType, holdsRecords ? new Subject(name, "") : subject.With(name));
        }

        return table;
    }

    object? Misfit(DataNode node, Type type, Subject subject)
    {
        string what = subject.Field.Length == 0 ? $"is {node}" : $"has {subject.Field} {node}";
        Add(node.Place, $"{subject} {what}; give {Describe(type)}.");
        return null;
    }

    void Add(long place, string problem)
    {
        int line = 1 + json.AsSpan(0, (int)place).Count((byte)'\n');
        Problems.Add($"{fileName}:{line}: {problem}");
    }

    static string Suggest(string name, IEnumerable<string> fields)
    {
        // Takes the first name that is near enough, not the nearest. Letter case is tested apart
        // because Distance counts each changed case: MAXAMMO is 6 away from maxAmmo.
        string? similar = fields.FirstOrDefault(f => f.Equals(name, StringComparison.OrdinalIgnoreCase) || Distance(f, name) <= 2);
        return similar != null ? $"write \"{similar}\"" : $"remove it, or use one of {string.Join(", ", fields.Order(StringComparer.Ordinal))}";
    }

    /// <summary>How many letters differ between two words: changed, added or left out.</summary>
    static int Distance(string a, string b)
    {
        // One row of the edit distance table is enough: row[j] is the distance from the letters of
        // a so far to the first j of b, and diagonal keeps the value that row[j - 1] had before
        // this round. For "cat" and "ct" the row goes from 0 1 2 over 1 0 1 and 2 1 1 to 3 2 1, so
        // the distance is 1.
        int[] row = [.. Enumerable.Range(0, b.Length + 1)];
        for (int i = 1; i <= a.Length; i++)
        {
            int diagonal = row[0];
            row[0] = i;
            for (int j = 1; j <= b.Length; j++)
                (diagonal, row[j]) = (row[j], Math.Min(diagonal + (a[i - 1] == b[j - 1] ? 0 : 1), Math.Min(row[j], row[j - 1]) + 1));
        }

        return row[b.Length];
    }

    static string Describe(Type type)
    {
        type = Nullable.GetUnderlyingType(type) ?? type;
        if (type == typeof(string))
            return "a text";
        if (type == typeof(bool))
            return "true or false";
        if (type == typeof(float) || type == typeof(double) || type == typeof(decimal))
            return "a number";
        if (IsNumber(type))
            return $"a whole number from {type.GetField("MinValue")!.GetValue(null)} to {type.GetField("MaxValue")!.GetValue(null)}";
        if (type.IsEnum)
            return $"one of {string.Join(", ", Enum.GetNames(type).Select(n => $"\"{n}\""))}";
        if (type == typeof(Vector2))
            return "two numbers [x, y]";
        if (type == typeof(Vector3))
            return "three numbers [x, y, z]";
        return ItemTypeOf(type) != null ? "a list" : "an object";
    }

    /// <summary>
    /// An enum has the type code of its underlying integer, so it must be excluded by hand;
    /// otherwise Describe would look for a MinValue on it. The range of codes leaves out bool and
    /// char.
    /// </summary>
    static bool IsNumber(Type type) => !type.IsEnum && Type.GetTypeCode(type) is >= TypeCode.SByte and <= TypeCode.Decimal;

    static Type? ItemTypeOf(Type type) => type.IsArray
        ? type.GetElementType()
        : Generic(type) is { } generic && (generic == typeof(List<>) || generic == typeof(IReadOnlyList<>)) ? type.GetGenericArguments()[0] : null;

    static Type[]? TableTypesOf(Type type) =>
        Generic(type) is { } generic && (generic == typeof(Dictionary<,>) || generic == typeof(IReadOnlyDictionary<,>)) ? type.GetGenericArguments() : null;

    static Type? Generic(Type type) => type.IsGenericType ? type.GetGenericTypeDefinition() : null;

    static string FieldName(PropertyInfo property) => JsonNamingPolicy.CamelCase.ConvertName(property.Name);

    /// <summary>
    /// For a reference type, string and string? are the same type at run time; only the property's
    /// nullability annotation tells whether null may be written.
    /// </summary>
    static bool MayBeNothing(PropertyInfo property) =>
        Nullable.GetUnderlyingType(property.PropertyType) != null
        || (!property.PropertyType.IsValueType && new NullabilityInfoContext().Create(property).WriteState == NullabilityState.Nullable);

    /// <summary>Whose field a message speaks of: the nearest thing with a name, and the way from there.</summary>
    readonly record struct Subject(string Name, string Field)
    {
        /// <summary>
        /// Builds the way step by step: "recoil", then "up", gives recoil.up, and Item(2) on that
        /// gives recoil.up[2].
        /// </summary>
        public Subject With(string field) => this with { Field = Field.Length == 0 ? field : $"{Field}.{field}" };

        public Subject Item(int index) => this with { Field = $"{Field}[{index}]" };

        public override string ToString() => $"\"{Name}\"";
    }
}
