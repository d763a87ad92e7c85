/*
 * Generates the source of one record class, which takes over protocol messages and tells listeners
 * what changed. Write first sends each field through WriteField, which picks a form by the field's
 * shape: a plain value, a list of values, a nested part or a list of records. These methods add
 * text to four shared builders, for members, the first message, each update and disposal, and
 * Write then sets the builders into the class template. Nested records and lists get a TryUpdate
 * method of their own, which UpdateData usually calls.
 */
using System.Text;
using Generators.Protocol;

namespace Generators.Records;

/// <summary>Writes the code of one record class.</summary>
sealed class RecordWriter(RecordSchema record, Dictionary<string, RecordSchema> records)
{
    /// <summary>
    /// The generated file has no using directives, so message types are written with their full
    /// name.
    /// </summary>
    const string Messages = "global::Veyra.Protocol.";

    /// <summary>
    /// Their texts go into the class body, InitData, UpdateData and OnDispose, in this order. They
    /// must be complete before the template in Write reads them.
    /// </summary>
    readonly StringBuilder members = new(), first = new(), update = new(), reset = new();

    public string Write()
    {
        var message = Messages + record.Message.Name;
        // An owned record gets the id of its entity from the caller. This adds a parameter to
        // InitData and UpdateData, and the class is then declared without IMirrors.
        var (owner, handsOwner) = record.IsOwned ? (", ulong entityId", ", entityId") : ("", "");
        var mirrors = record.IsOwned ? "" : $", IMirrors<{message}>";
        if (record.IsOwned)
            members.Append("    public ulong EntityId { get; private set; }\n\n");
        foreach (var field in record.Fields)
            WriteField(field);
        // These come behind the updates of all fields, so a listener finds the whole record up to
        // date.
        foreach (var signal in record.Signals)
            update.Append($"        {signal.Call()}\n");
        // InitData fills the fields marked "first", then runs UpdateData and only then OnInit. For
        // the first message, OnUpdating and OnUpdated therefore run before OnInit.
        return $$"""
            #nullable enable
            namespace Veyra.Stage.Entities;

            public sealed partial class {{record.Name}} : {{record.Base ?? "global::Core.IData"}}{{mirrors}}
            {
            {{members}}    /// <summary>Takes over the first message, before anybody listens to changes.</summary>
                public void InitData({{message}}? message{{owner}})
                {
                    if (message == null)
                        return;
            {{(record.Base == null ? "" : "        EntityId = message.EntityId;\n")}}{{first}}        UpdateData(message{{handsOwner}});
                    OnInit(message);
                }

                public void UpdateData({{message}}? message{{owner}})
                {
                    if (message == null)
                        return;
            {{(record.IsOwned ? "        EntityId = entityId;\n" : "")}}        OnUpdating(message);
            {{update}}        OnUpdated(message);
                }

                protected override void OnDispose()
                {
            {{reset}}        OnReset();
            {{(record.Base == null ? "" : "        base.OnDispose();\n")}}    }

                partial void OnInit({{message}} message);

                partial void OnUpdating({{message}} message);

                partial void OnUpdated({{message}} message);

                partial void OnReset();
            }

            """;
    }

    void WriteField(RecordField field)
    {
        var take = field["first"] == null ? update : first;
        var value = $"message.{field.SourceName}";
        // A field with "call:" only hands its value to the named method. It gets no property and
        // no reset, and field.Source isn't looked up.
        if (field["call"] is { } method)
        {
            take.Append($"        {method}({value});\n");
            return;
        }
        switch (field.Source.Shape)
        {
            case FieldShape.Values:
                var type = TypeOf(field);
                WriteProperty(field, $"global::System.Collections.Generic.List<{type}>", " = []");
                take.Append($"        {field.Name}.{(field["merged"] == null ? "ReplaceWith" : "MergeWith")}({value});\n");
                reset.Append($"        {field.Name}.Clear();\n");
                break;
            case FieldShape.Messages:
                WriteList(field, RecordOf(field));
                // With "from:", the list belongs to another message than the one UpdateData
                // receives, so other code has to call the TryUpdate method.
                if (field["from"] == null)
                    take.Append($"        TryUpdate{field.SourceName}({value});\n");
                break;
            // This case must stand before the general one for messages. A Vector2 becomes a
            // System.Numerics vector through ToVec2(), not a nested part.
            case FieldShape.Message when field.Source.Type is "Vector2" or "Vector3":
                WriteValue(field, take, "global::System.Numerics." + field.Source.Type,
                    $"{value}.To{field.Source.Type.Replace("Vector", "Vec")}()", "default");
                break;
            case FieldShape.Message:
                WritePart(field);
                take.Append($"        TryUpdate{field.SourceName}({value});\n");
                break;
            // A missing text is stored as "", which is also the start and reset value, so the
            // generated code doesn't put null into the property.
            case FieldShape.Text when field.Source.Type == "string":
                WriteValue(field, take, "string", $"{value} ?? \"\"", "\"\"");
                break;
            default:
                WriteValue(field, take, TypeOf(field), value, "default");
                break;
        }
    }

    void WriteProperty(RecordField field, string type, string start = "") =>
        members.Append($"    public {type} {field.Name} {{ get; private set; }}{(start == "" ? "" : start + ";")}\n\n");

    /// <summary>
    /// Writes the property, its reset and its update. With signals, the update assigns and notifies
    /// only if the value differs; without them it just assigns.
    /// </summary>
    void WriteValue(RecordField field, StringBuilder take, string type, string value, string none)
    {
        WriteProperty(field, type, none == "default" ? "" : " = " + none);
        reset.Append($"        {field.Name} = {none};\n");
        var gap = "        ";
        // The condition governs the one statement behind it, which is either the assignment or the
        // whole block of the comparison.
        if (field.StaysWhenAbsent)
        {
            take.Append($"        if (message.{field.SourceName} != null)\n");
            gap += "    ";
        }
        if (field.Signals.Count == 0)
        {
            take.Append($"{gap}{field.Name} = {value};\n");
            return;
        }
        var isOldTold = field.Signals.Any(signal => signal.Arguments.Contains("old"));
        // The brackets around the value are needed because != binds more tightly than ??. Without
        // them, Name != message.Name ?? "" would compare first and apply ?? to the result.
        take.Append($"{gap}if ({field.Name} != ({value}))\n{gap}{{\n");
        if (isOldTold)
            take.Append($"{gap}    var old = {field.Name};\n");
        take.Append($"{gap}    {field.Name} = {value};\n");
        // The signals follow the assignment, so the property passed for "new" already has the new
        // value. HpChange(old,new) on Hp passes old, saved before the assignment, and Hp.
        foreach (var signal in field.Signals)
            take.Append($"{gap}    {signal.Call(field.Name)}\n");
        take.Append($"{gap}}}\n");
    }

    /// <summary>Writes a nested message: as a record of its own, or as a copy of the message if there is no such record.</summary>
    void WritePart(RecordField field)
    {
        var message = Messages + field.Source.Type;
        var part = FindRecord(field);
        var type = part?.Name ?? message;
        // An owned part takes its id from the record around it, which therefore needs an EntityId
        // itself.
        var owner = part?.IsOwned == true ? ", EntityId" : "";
        var name = field.Name;
        WriteProperty(field, type + "?");
        members.Append($"    public void TryUpdate{field.SourceName}({message}? message)\n    {{\n        if (message == null)\n");
        // By default a missing message means no news, and the part stays. With "exact" it means
        // that the part is gone, so it is disposed and set to null before "removed" is sent.
        if (field["exact"] == null)
            members.Append("            return;\n");
        else
        {
            members.Append($"        {{\n            if ({name} == null)\n                return;\n            {name}.Dispose();\n"
                + $"            {name} = null;\n");
            WriteSignals(field, "removed", "            ");
            members.Append("            return;\n        }\n");
        }
        if (part == null)
            members.Append($"        ({name} ??= new()).CloneFrom(message);\n");
        else
        {
            // A new part gets its data before it is attached, and "added" comes last, when the
            // property already holds the filled record.
            members.Append($"        if ({name} != null)\n        {{\n            {name}.UpdateData(message{owner});\n");
            WriteSignals(field, "updated", "            ");
            members.Append($"        }}\n        else\n        {{\n            {name} = Create<{type}>();\n"
                + $"            {name}.InitData(message{owner});\n            {name}.Attach(this);\n");
            WriteSignals(field, "added", "            ");
            members.Append("        }\n");
        }
        // Signals without a moment are sent for each message that isn't null, whether or not the
        // content differs. A removal has returned before this.
        WriteSignals(field, "", "        ");
        members.Append("    }\n\n");
        reset.Append(part == null ? $"        {name} = null;\n" : $"        {name}?.Dispose();\n        {name} = null;\n");
    }

    void WriteList(RecordField field, RecordSchema item)
    {
        var name = field.Name;
        // With "by:", elements are matched by a key from their message and kept in a dictionary.
        // Without it, only their position counts and they are kept in a list.
        var key = field["by"];
        var isTouchedTold = field.Signals.Any(signal => signal.Moment == "touched");
        var slot = item.Name + (field["in"] == null ? "" : "?");
        if (key == null)
            WriteProperty(field, $"global::System.Collections.Generic.List<{slot}>", " = []");
        else
            WriteProperty(field,
                $"global::System.Collections.Generic.Dictionary<{KeyType(field, item, key)}, {item.Name}>", " = []");
        reset.Append($"        foreach (var item in {name}{(key == null ? "" : ".Values")})\n"
            + $"            item{(field["in"] == null ? "" : "?")}.Dispose();\n        {name}.Clear();\n");

        members.Append($"    public void TryUpdate{field.SourceName}({Messages}PBList<{Messages}{field.Source.Type}> list)\n    {{\n");
        // This has to be determined before anything is changed. If three items are stored and an
        // empty list arrives, both counts are 0 at the end, although items were removed. Only if
        // both are empty from the start is "touched" not sent.
        if (isTouchedTold)
            members.Append($"        var isTouched = list.Count > 0 || {name}.Count > 0;\n");
        if (key == null)
            WriteSlots(field, item);
        else if (field.Signals.FindIndex(signal => signal.Moment == "removed") > 0)
        {
            WriteTaking(field, item, key);
            WriteRemoving(field, key);
        }
        else
        {
            WriteRemoving(field, key);
            WriteTaking(field, item, key);
        }
        if (isTouchedTold)
        {
            members.Append("        if (isTouched)\n        {\n");
            WriteSignals(field, "touched", "            ");
            members.Append("        }\n");
        }
        members.Append("    }\n\n");
    }

    static string KeyType(RecordField field, RecordSchema item, string key) =>
        item.Message.Fields.Find(one => one.Name == key)?.Type ?? throw field.Fault($"{item.Message.Name} has no field '{key}'.");

    /// <summary>
    /// The generated loop relies on Dictionary.Remove keeping the enumerator valid, as it does in
    /// .NET Core; an Add inside it would make the loop throw. The key is passed to the static
    /// lambda as an argument, because such a lambda can't capture it.
    /// </summary>
    void WriteRemoving(RecordField field, string key)
    {
        members.Append($"        foreach (var (key, item) in {field.Name})\n        {{\n"
            + $"            if (list.Has(key, static (part, key) => part.{key} == key))\n                continue;\n"
            + $"            {field.Name}.Remove(key);\n");
        // The signal is sent between Remove and Dispose: the item has left the dictionary, but
        // listeners can still read it. Signal arguments may name the locals of the generated loop,
        // such as item and key.
        WriteSignals(field, "removed", "            ");
        members.Append("            item.Dispose();\n        }\n");
    }

    /// <summary>
    /// Known keys update their item, and others create one. If a key comes twice in one list, the
    /// second part updates the item that the first has just added.
    /// </summary>
    void WriteTaking(RecordField field, RecordSchema item, string key)
    {
        members.Append($$"""
                    for (var i = 0; i < list.Count; i++)
                    {
                        var part = list[i];
                        var key = part.{{key}};
                        if ({{field.Name}}.TryGetValue(key, out var item))
                        {
                            item.UpdateData(part);

            """);
        WriteSignals(field, "updated", "                ");
        members.Append($$"""
                            continue;
                        }
                        item = Create<{{item.Name}}>();
                        item.InitData(part);
                        item.Attach(this);
                        {{field.Name}}.Add(key, item);

            """);
        WriteSignals(field, "added", "            ");
        members.Append("        }\n");
    }

    /// <summary>Writes a list whose elements are only identified by their position.</summary>
    void WriteSlots(RecordField field, RecordSchema item)
    {
        var name = field.Name;
        var inner = field["in"];
        // Surplus items go from the end, so RemoveAt shifts no others. With five items and a list
        // of three, the indexes 4 and 3 are removed.
        members.Append($"        for (var index = {name}.Count - 1; index >= list.Count; index--)\n        {{\n"
            + $"            var item = {name}[index];\n            {name}.RemoveAt(index);\n");
        if (inner != null)
            members.Append("            if (item == null)\n                continue;\n");
        WriteSignals(field, "removed", "            ");
        members.Append($"            item.Dispose();\n        }}\n        for (var index = 0; index < list.Count; index++)\n"
            + $"        {{\n            var part = list[index]{(inner == null ? "" : "." + inner)};\n"
            + $"            var item = index < {name}.Count ? {name}[index] : null;\n");
        if (inner != null)
        {
            // With "in:", the content of an element can be missing, and its slot then holds null.
            // Each new position is first filled with null, so that later items keep the index they
            // have in the message.
            members.Append($"            if (index == {name}.Count)\n                {name}.Add(null);\n            if (part == null)\n"
                + $"            {{\n                if (item == null)\n                    continue;\n"
                + $"                {name}[index] = null;\n");
            WriteSignals(field, "removed", "                ");
            members.Append("                item.Dispose();\n                continue;\n            }\n");
        }
        members.Append("            if (item != null)\n            {\n                item.UpdateData(part);\n");
        WriteSignals(field, "updated", "                ");
        // Without "in:", item is only null behind the end of the list, so Add puts it at the right
        // index. With it, the slot exists already and is assigned.
        members.Append($"                continue;\n            }}\n            item = Create<{item.Name}>();\n"
            + $"            item.InitData(part);\n            item.Attach(this);\n"
            + $"            {(inner == null ? $"{name}.Add(item)" : $"{name}[index] = item")};\n");
        WriteSignals(field, "added", "            ");
        members.Append("        }\n");
    }

    /// <summary>
    /// Writes into members, so it serves the TryUpdate methods; plain values send their signals in
    /// WriteValue. An empty moment selects the signals without a word before the colon.
    /// </summary>
    void WriteSignals(RecordField field, string moment, string gap)
    {
        foreach (var signal in field.Signals.Where(signal => signal.Moment == moment))
            members.Append($"{gap}{signal.Call()}\n");
    }

    static string TypeOf(RecordField field) => field.Source.IsEnum ? Messages + field.Source.Type : field.Source.Type;

    RecordSchema RecordOf(RecordField field) => FindRecord(field) ?? throw field.Fault($"no record mirrors {field.Source.Type}.");

    /// <summary>
    /// If several records mirror the same message, the first one found is taken, and "as:" names
    /// another. A name that isn't in the dictionary throws. PartType already takes "from:" and
    /// "in:" into account.
    /// </summary>
    RecordSchema? FindRecord(RecordField field) =>
        field["as"] is { } name ? records[name] : records.Values.FirstOrDefault(one => one.Message.Name == field.PartType);
}
