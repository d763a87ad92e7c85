/*
 * Turns one mission file into JSON files for the game and one JSON text for the server. The
 * constructor parses the file and collects the names of its units, areas and levels; Cook then
 * writes the main part, the stages and the rest. While they are written, Change checks references
 * and replaces the names of places and levels. It also gathers city places used as areas in
 * "found", so the main part and the stages must be written before WriteRest turns these into
 * areas. Most faults go to the output and the work goes on.
 */
using System.Globalization;
using System.Text;
using System.Text.Json;
using Engine.Assets;

namespace Content.Missions;

/// <summary>Reads a mission file and adds what its author may leave out: numbers, ids, and the order of stages.</summary>
sealed class MissionSource
{
    /// <summary>Fields that refer to units of the mission.</summary>
    static readonly HashSet<string> unitFields = ["SceneUnitGUID", "UnitGUID", "SceneUnitGroupGUID", "Targets", "parentUnitGuid", "by"];
    /// <summary>
    /// Besides areas of the mission these may name a place of the city, which then becomes an area
    /// through "found".
    /// </summary>
    static readonly HashSet<string> areaFields = ["AreaGUID", "AreaGroupGUID", "Gates"];
    static readonly HashSet<string> placeFields = ["at", "activatePos", "way"];
    /// <summary>
    /// Members of the root that WriteMain leaves out: the type is written anew, and the others go
    /// into the stages or WriteRest.
    /// </summary>
    static readonly HashSet<string> own = ["$type", "stages", "areas", "units", "levels", "reward"];

    /// <summary>Fields of the format that this game decides elsewhere, and where.</summary>
    static readonly Dictionary<string, string> elsewhere = new()
    {
        ["teamAmountLimit"] = "the table Dungeon sets the number of teams",
        ["teamMinAmountLimit"] = "the table Dungeon sets the number of teams",
        ["teamMaxAmountLimit"] = "the table Dungeon sets the number of teams", ["entry"] = "a mission begins at its \"activatePos\"",
        ["zoneID"] = "the city has no zones", ["NarratePoolID"] = "a \"Dialogue\" of the stage is spoken",
    };

    readonly string path;
    readonly IOutput output;
    readonly MissionNames names;
    readonly DataNode root;
    /// <summary>
    /// Collected before anything is written, because Change checks references against them and a
    /// stage may refer to a unit further down in the file.
    /// </summary>
    readonly HashSet<string> units, areas, levels;

    /// <summary>Places of the city that goals use as areas.</summary>
    readonly Dictionary<string, Vector3> found = [];

    internal MissionSource(string path, byte[] text, MissionNames names, IOutput output)
    {
        (this.path, this.output, this.names) = (path, output, names);
        root = DataNode.Parse(text);
        // Zero, negative numbers and text are refused with an exception, since the addresses of
        // the mission's files are built from this number.
        Number = int.TryParse(root["missionID"]?.Text, out var number) && number > 0 ? number
            : throw new DataException(root.Line, "\"missionID\" must be a number of its own");
        levels = NamesOf(Items("levels"));
        units = [.. NamesOf(Items("units")), .. Items("levels").SelectMany(static level => NamesOf(level["units"]?.Items ?? []))];
        areas = NamesOf(Items("areas"));
    }

    internal int Number { get; }

    string Guid => $"Mission{Number}";

    /// <summary>Adds the files of the mission and of its stages for the game, and returns the whole mission for the server.</summary>
    internal string Cook()
    {
        var main = WriteMain();
        Add($"Missions/{Guid}.asset", main);
        // ToArray runs WriteStage once per stage. Without it both the loop and the string below
        // would run it and report its faults twice.
        var stages = Items("stages").Select(WriteStage).ToArray();
        for (var i = 0; i < stages.Length; i++)
            Add($"Missions/{Guid}/Stage{i + 1}.asset", stages[i]);
        CheckWays();
        CheckRing();
        var rest = WriteRest();
        // The areas, units, levels and reward don't go through Add, so they are checked here.
        new Check(path, output).Read("data", Encoding.UTF8.GetBytes(rest));
        // Cuts the rest off after its first brace, so that its members continue the object begun
        // here and its last brace closes the whole: {"$type":"MissionFile"} becomes
        // "$type":"MissionFile"}.
        return $$"""{"main":{{main}},"stages":[{{string.Join(',', stages)}}],{{rest[(rest.IndexOf('{') + 1)..]}}""";
    }

    void Add(string address, string json)
    {
        var bytes = Encoding.UTF8.GetBytes(json);
        // Counts only the faults that Check finds in this text; those found while it was written
        // have already gone to the output. A text with such faults isn't added.
        var faults = new FaultCount(output);
        new Check(path, faults).Read("data", bytes);
        if (faults.Count == 0)
            output.Add(address, "data", bytes);
    }

    string WriteMain()
    {
        // Players of a race also see their time and their best time.
        const string times = """
            {"$type":"CountDownText","textContent":"#Mission_Time","mainVariableGuid":"time"},
            {"$type":"CountDownText","textContent":"#Mission_Best","mainVariableGuid":"best"},
            """;
        var isRace = root["missionProperties"]?["missionType"]?.Text == "Race";
        // The line breaks of this literal are removed where it is used, so that it doesn't push
        // later members away from their source lines.
        var settlement = $$"""
            {"$type":"UIPanel","id":9001,"panelType":"SettlementPanel","UIContents":[{{(isRace ? times : "")}}
            {"$type":"Money","textContent":"#Mission_Pay","mainVariableGuid":"money"},
            {"$type":"UIContent","textContent":"#Mission_Exp","mainVariableGuid":"exp"}]}
            """;
        var writer = new MissionWriter();
        // If the source has no "presentationContents", the panel is added as a new member;
        // otherwise the callback below appends it to the list that is there.
        var contents = root["presentationContents"];
        (string, string)[] more = [("$type", "\"MainMission\""), ("Guid", $"\"{Guid}\""),
            .. contents == null ? [("presentationContents", $"[{settlement.ReplaceLineEndings("")}]")] : Array.Empty<(string, string)>()];
        return writer.Object(root, more, (name, value) =>
        {
            if (name == "presentationContents")
                writer.Member(name, value.Line,
                    $"[{string.Join(',', value.Items.Select(Content).Append(settlement.ReplaceLineEndings("")))}]");
            else if (!own.Contains(name))
                writer.Member(name, value, Change);
        }).ToString();
    }

    string WriteStage(DataNode stage, int index)
    {
        var writer = new MissionWriter();
        List<(string, string)> more = [("$type", "\"SubMission\""), ("missionID", $"{index + 1}"), ("Guid", $"\"{Guid}/Stage{index + 1}\""),
            ("mainMissionGUID", $"\"{Guid}\"")];
        // A stage without "nextStages" leads to the one after it: of three stages, index 0 gets 2,
        // index 1 gets 3 and the last gets none. CheckWays counts on the same default.
        if (stage["nextStages"] == null && index + 1 < Items("stages").Count)
            more.Add(("nextStages", $$"""[{"nextStageID":{{index + 2}}}]"""));
        return writer.Object(stage, more, (name, value) =>
        {
            if (name == "presentationContents")
                writer.Member(name, value.Line, $"[{string.Join(',', value.Items.Select(Content))}]");
            else
                writer.Member(name, value, Change);
        }).ToString();
    }

    /// <summary>
    /// Returns the JSON of an element of "presentationContents", such as a panel or a mark. Elements without an id get one that is unique
    /// in their list.
    /// </summary>
    string Content(DataNode content, int index)
    {
        var writer = new MissionWriter();
        (string, string)[] more = content["id"] == null ? [("id", $"{index + 1}")] : [];
        return writer.Object(content, more, (name, value) => writer.Member(name, value, Change)).ToString().TrimStart('\n');
    }

    string WriteRest()
    {
        var writer = new MissionWriter();
        var text = writer.Object(root, [("$type", "\"MissionFile\"")], (name, value) =>
        {
            if (name is "areas" or "units")
                writer.Member(name, value.Line, $"[{string.Join(',', value.Items.Select(Unit).Concat(name == "areas" ? Found() : []))}]");
            else if (name == "levels")
                writer.Member(name, value.Line, $"[{string.Join(',', value.Items.Select(Level))}]");
            else if (name == "reward")
                writer.Member(name, value, Change);
        }).ToString();
        // Without "areas" in the source the branch above never runs for them, so the found places
        // are put in front as a list, which is empty if there are none.
        return root["areas"] == null ? $$"""{"areas":[{{string.Join(',', Found())}}],{{text[(text.IndexOf('{') + 1)..]}}""" : text;
    }

    /// <summary>
    /// Reads "found" only when the result is enumerated, so it sees places added after the call.
    /// The name of the place becomes the "unitguid", which matches the references that Change
    /// leaves as they are.
    /// </summary>
    IEnumerable<string> Found() => found.Select(static place =>
        $$"""{"$type":"SceneAreaInstance","unitguid":{{JsonSerializer.Serialize(place.Key)}}"""
        + $$""","position":{{MissionWriter.Numbers(place.Value)}}}""");

    /// <summary>Returns the JSON of a level for the server, and adds the files in which the game finds its units.</summary>
    string Level(DataNode level)
    {
        var guid = GuidOf(level["name"]?.Text ?? throw new DataException(level.Line, "a level needs a \"name\""));
        var wanted = level["units"]?.Items ?? [];
        foreach (var unit in wanted)
            if (unit["stage"] is { } stage)
                output.Fault(path, stage.Line, "the units of a level appear with the stage that starts it, so they can't have a \"stage\"");
        // Joined once and used for both the game's file and the server's text, so that faults in
        // the units are reported once.
        var placed = string.Join(',', wanted.Select(unit => Unit(unit, [("$type", "\"MissionUnit\"")])));
        var text = JsonSerializer.Serialize(guid);
        output.AddText($"Missions/{guid}.asset", $$"""{"$type":"Scene","Guid":{{text}}}""", "data");
        output.AddText($"Missions/{guid}/SceneUnit/Unit.asset", $$"""{"$type":"SceneCharacterItem","unitlist":[{{placed}}]}""", "data");
        return $$"""{"Guid":{{text}},"units":[{{placed}}]}""";
    }

    /// <summary>Returns the GUID of a level, by which the game and the server know it.</summary>
    string GuidOf(string level) => $"{Guid}/Levels/{level}";

    string Unit(DataNode unit) => Unit(unit, []);

    string Unit(DataNode unit, (string, string)[] more)
    {
        names.Check(unit, path, output);
        CheckStand(unit);
        var writer = new MissionWriter();
        return writer.Object(unit, more, (name, value) =>
        {
            if (name == "name")
                writer.Member("unitguid", value);
            else if (name == "at")
            {
                var place = value.Kind == JsonValueKind.String ? names.Places.Find(value.Text) : null;
                writer.Member("position", value, (_, node) => Place(node));
                // A named place also turns the unit, unless it has its own "angleBar": a turn of
                // 90 gives [0,90,0]. Coordinates bring no direction.
                if (unit["angleBar"] == null && place is var (_, turn))
                    writer.Member("angleBar", value.Line, MissionWriter.Numbers(new Vector3(0, turn, 0)));
            }
            else
                writer.Member(name, value, Change);
        }).ToString().TrimStart('\n');
    }

    /// <summary>
    /// Returns the JSON to write instead of a value, or null to write it as it is. MissionWriter
    /// asks at each depth, and items of an array come with the array's name, so "Targets": ["a",
    /// "b"] is checked name by name.
    /// </summary>
    string? Change(string field, DataNode node)
    {
        if (elsewhere.TryGetValue(field, out var reason))
            output.Fault(path, node.Line, $"'{field}' changes nothing here: {reason}");
        if (node.Kind != JsonValueKind.String)
            return null;
        // Text that begins with '#' is reported as needed whatever its field, so this comes before
        // the choice by field.
        if (node.Text.StartsWith('#'))
            output.Need(node.Text, path, node.Line);
        else if (placeFields.Contains(field))
            return Place(node);
        else if (field is "levelGUID" or "levelGuid" && levels.Contains(node.Text))
            return JsonSerializer.Serialize(GuidOf(node.Text));
        else if (field is "levelGUID" or "levelGuid")
            output.Fault(path, node.Line, $"the mission has no level '{node.Text}'");
        else if (unitFields.Contains(field) && !units.Contains(node.Text))
            output.Fault(path, node.Line, $"the mission has no unit '{node.Text}'");
        else if (areaFields.Contains(field) && !areas.Contains(node.Text))
            if (names.Places.Find(node.Text) is var (place, _))
                found[node.Text] = place;
            else
                output.Fault(path, node.Line, $"there is no area or place '{node.Text}', only {names.Places.Known}");
        return null;
    }

    string? Place(DataNode node)
    {
        if (node.Kind != JsonValueKind.String)
            return null;
        // This pattern doesn't match null, so an unknown place goes on to the fault.
        if (names.Places.Find(node.Text) is var (place, _))
            return MissionWriter.Numbers(place);
        output.Fault(path, node.Line, $"the city has no place '{node.Text}', only {names.Places.Known}");
        return "[0,0,0]";
    }

    void CheckWays()
    {
        var stages = Items("stages");
        if (stages.Count == 0)
            output.Fault(path, root.Line, "a mission needs \"stages\"");
        var reached = root["nextStages"]?.Items.Select(Number).ToHashSet() ?? [1];
        // Repeats until a round adds nothing. With three stages, where only stage 1 has
        // "nextStages" and names 3, the set grows from {1} to {1,3} to {1,3,4}; 4 is past the end
        // and isn't looked up, and stage 2 is reported below.
        for (var known = 0; known < reached.Count;)
        {
            known = reached.Count;
            // The copy is needed because the set grows inside the loop.
            foreach (var number in reached.Where(number => number <= stages.Count).ToArray())
                reached.UnionWith(stages[number - 1]["nextStages"] is { } next
                    ? next.Items.Select(Number) : [number + 1]);
        }
        for (var i = 0; i < stages.Count; i++)
        {
            if (!reached.Contains(i + 1))
                output.Fault(path, stages[i].Line, $"no stage leads to stage {i + 1}");
            // The negation also covers a missing list: null > 1 is false, so a stage without
            // "nextStages" is reported.
            if (stages[i]["isByChance"] != null && !(stages[i]["nextStages"]?.Items.Count > 1))
                output.Fault(path, stages[i].Line, "\"isByChance\" needs at least two \"nextStages\"");
        }

        static int Number(DataNode next) => int.TryParse(next["nextStageID"]?.Text, out var id) ? id : 0;
    }

    /// <summary>Checks that no tree or post stands in the ring where the mission begins.</summary>
    void CheckRing()
    {
        const float radius = 1.7f;
        if (root["activatePos"] is not { } ring)
            return;
        // An unknown name gives null and is skipped here, because Change has already reported it
        // while the main part was written.
        if (Find(ring) is { } middle && names.Places.FindPost(middle, radius) is { } post)
            output.Fault(path, ring.Line, $"the mission's ring is at a {post}: move \"activatePos\" aside, as in \"Corner Market: 3.5 0\"");
    }

    /// <summary>Checks that a person neither stands in the road nor walks to a place there. Drivers of vehicles may.</summary>
    void CheckStand(DataNode unit)
    {
        if (unit["person"] is not { } person || unit["vehicle"] != null)
            return;
        foreach (var place in new[] { unit["at"] }.Concat(unit["way"]?.Items ?? []))
            if (place != null && Find(place) is { } there && names.Places.IsInRoad(there))
                output.Fault(path, place.Line, $"{person.Text} would stand in the road at {Describe(place)}: "
                    + "move the place back to the pavement, as in \"Corner Market: 1.5 0\"");

        static string Describe(DataNode place) => place.Kind == JsonValueKind.String ? $"\"{place.Text}\""
            : $"[{string.Join(", ", place.Items.Select(static number => number.Text))}]";
    }

    /// <summary>Returns a place that is written as a name or in coordinates; null if there is no such place.</summary>
    Vector3? Find(DataNode place)
    {
        // Coordinates must have exactly three items; any other number gives null.
        return place.Kind == JsonValueKind.String ? names.Places.Find(place.Text)?.Place
            : place.Items is [var x, var y, var z] ? new Vector3(Number(x), Number(y), Number(z)) : null;

        static float Number(DataNode node) => float.TryParse(node.Text, CultureInfo.InvariantCulture, out var metres) ? metres : float.NaN;
    }

    /// <summary>
    /// A missing member counts as an empty list, so callers needn't test for null.
    /// </summary>
    IReadOnlyList<DataNode> Items(string member) => root[member]?.Items ?? [];

    static HashSet<string> NamesOf(IReadOnlyList<DataNode> list) =>
        [.. list.SelectMany(static unit => new[] { unit["name"]?.Text, unit["clusterName"]?.Text }).OfType<string>()];
}
