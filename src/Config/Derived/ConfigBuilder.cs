/*
 * Regroups the rows of ConfigLoader, which are keyed by id, under names, enum values, scenes or
 * build mode types. BuildConfig runs all the builders; until its builder has run, a map is null.
 * Each builder assigns a new map instead of refilling the old one, so a reference taken earlier
 * doesn't see the new rows. The rows themselves are shared with the loader, not copied. The
 * button, dropdown, slider and input action builders empty the loader's table afterwards, so
 * running one again on that same table gives an empty map.
 */
using Veyra.Config.Interface;

namespace Veyra.Config;

/// <summary>
/// Look-up maps built from the tables, with the keys that the game needs. Of several rows with the same key, the last one wins.
/// </summary>
public static class ConfigBuilder
{
    public static Dictionary<string, AudioButton> buttonSound { get; private set; } = null!;

    public static Dictionary<string, AudioDropdown> dropdownSound { get; private set; } = null!;

    public static Dictionary<string, AudioSlider> sliderSound { get; private set; } = null!;

    public static Dictionary<PanelEnum, AudioPanel> panelSound { get; private set; } = null!;

    /// <summary>Sounds by action map, then by action.</summary>
    public static Dictionary<string, Dictionary<string, AudioInputAction>> inputActionSound { get; private set; } = null!;

    public static Dictionary<int, Dictionary<ConfigEnum.DungeonPhase, DungeonDialogue>> dungeonDialogue { get; private set; } = null!;

    /// <summary>
    /// Respawn points by sceneId. Here all rows with the same key are kept, in a list; a scene
    /// without rows has no entry.
    /// </summary>
    public static Dictionary<int, List<RespawnPoints>> respawnPointsMap { get; private set; } = null!;

    public static Dictionary<ConfigEnum.CfgColor, Color> commonColor { get; private set; } = null!;

    /// <summary>Furniture by second type of the build mode, then by type, then by id.</summary>
    public static SortedDictionary<int, SortedDictionary<int, Dictionary<int, ResidenceFurniture>>> residenceFurnitureMultiMap
        { get; private set; } = null!;

    /// <summary>
    /// Nested like residenceFurnitureMultiMap: second type, type, row id.
    /// </summary>
    public static SortedDictionary<int, SortedDictionary<int, Dictionary<int, BuildingComponents>>> residenceBuildingComponentMultiMap
        { get; private set; } = null!;

    public static SortedDictionary<int, SortedDictionary<int, Dictionary<int, BuildingPainting>>> residenceBuildingPaintingMultiMap
        { get; private set; } = null!;

    /// <summary>
    /// No builder reads a map that another one has built, so each can also be called alone to
    /// rebuild its part.
    /// </summary>
    public static void BuildConfig()
    {
        BuildCommonColor();
        BuildButtonSound();
        BuildInputActionSound();
        BuildDungeonDialogue();
        BuildDropdownSound();
        BuildSliderSound();
        BuildPanelSound();
        BuildRespawnPoints();
        BuildResidenceMap();
        BodyParts.InitPartCfg();
    }

    public static void BuildCommonColor()
    {
        commonColor = [];
        foreach (var row in ConfigLoader.CommonColorMap.Values)
        {
            Color.TryParse(row.hex, out var color);
            // The cast isn't checked against the enum, so an id without a named colour still gets
            // an entry. The alpha comes from its own column.
            commonColor[(ConfigEnum.CfgColor)row.id] = color.WithAlpha(row.alpha);
        }
    }

    public static void BuildButtonSound() => buttonSound = TakeOver(ConfigLoader.AudioButtonMap, row => row.buttonId);

    public static void BuildDropdownSound() => dropdownSound = TakeOver(ConfigLoader.AudioDropdownMap, row => row.dropdownId);

    public static void BuildSliderSound() => sliderSound = TakeOver(ConfigLoader.AudioSliderMap, row => row.sliderId);

    public static void BuildInputActionSound()
    {
        inputActionSound = [];
        foreach (var row in ConfigLoader.AudioInputActionMap.Values)
        {
            // Rows without an action map, an action or a click sound are left out, so an entry
            // that is found has a clickSound that isn't empty.
            if (row.actionMaps == "" || row.inputAction == "" || row.clickSound == "")
                continue;
            if (!inputActionSound.TryGetValue(row.actionMaps, out var actions))
                inputActionSound[row.actionMaps] = actions = [];
            actions[row.inputAction] = row;
        }
        // Only the table's references go; the rows live on in inputActionSound.
        ConfigLoader.AudioInputActionMap.Clear();
    }

    public static void BuildPanelSound()
    {
        panelSound = [];
        // Enum.TryParse also accepts numbers and names with spaces around them. Comparing the text
        // with the parsed value's name refuses " Main" as well as a number whose value has a name,
        // and logs them like unknown panels.
        foreach (var row in ConfigLoader.AudioPanelMap.Values)
            if (Enum.TryParse<PanelEnum>(row.panelName, out var panel) && panel.ToString() == row.panelName)
                panelSound[panel] = row;
            else
                ConfigLog.Warning($"BuildPanelSound: Parse {row.panelName} to 'PanelEnum' failed.");
    }

    public static void BuildDungeonDialogue()
    {
        dungeonDialogue = [];
        foreach (var row in ConfigLoader.DungeonDialogueMap.Values)
        {
            // Rows without a dungeon, or with a phase numbered below Start, never get into the
            // map, so a dungeon that has only such rows has no key.
            if (row.dungeonId == 0 || row.dungeonPhase < ConfigEnum.DungeonPhase.Start)
                continue;
            if (!dungeonDialogue.TryGetValue(row.dungeonId, out var phases))
                dungeonDialogue[row.dungeonId] = phases = [];
            phases[row.dungeonPhase] = row;
        }
    }

    public static void BuildRespawnPoints()
    {
        respawnPointsMap = [];
        foreach (var row in ConfigLoader.RespawnPointsMap.Values)
        {
            if (!respawnPointsMap.TryGetValue(row.sceneId, out var points))
                respawnPointsMap[row.sceneId] = points = [];
            points.Add(row);
        }
    }

    public static void BuildResidenceMap()
    {
        BuildResidenceFurnitureMap();
        BuildResidenceBuildingComponentMap();
        BuildResidenceBuildingPaintingMap();
    }

    public static void BuildResidenceFurnitureMap() =>
        residenceFurnitureMultiMap = SortByType(ConfigLoader.ResidenceFurnitureMap, row => row.subType);

    public static void BuildResidenceBuildingComponentMap() =>
        residenceBuildingComponentMultiMap = SortByType(ConfigLoader.BuildingComponentsMap, row => row.subType);

    public static void BuildResidenceBuildingPaintingMap() =>
        residenceBuildingPaintingMultiMap = SortByType(ConfigLoader.BuildingPaintingMap, row => row.subType);

    /// <summary>Returns the rows by name and clears the loader's map, which nothing else uses.</summary>
    static Dictionary<string, T> TakeOver<T>(Dictionary<int, T> rows, Func<T, string> keyOf)
    {
        var byName = new Dictionary<string, T>(rows.Count);
        foreach (var row in rows.Values)
            byName[keyOf(row)] = row;
        // Must come after the loop, because rows is the loader's own dictionary and not a copy.
        rows.Clear();
        return byName;
    }

    /// <summary>
    /// Puts each row under every one of its types that has a relation. If row 12 has the types 3
    /// and 5, and both relations name the second type 1, the same object is at [1][3][12] and
    /// [1][5][12]. The two outer levels enumerate in ascending order of their numbers; the
    /// innermost is a plain dictionary without a promised order.
    /// </summary>
    static SortedDictionary<int, SortedDictionary<int, Dictionary<int, T>>> SortByType<T>(Dictionary<int, T> rows,
        Func<T, List<int>> typesOf)
    {
        var sorted = new SortedDictionary<int, SortedDictionary<int, Dictionary<int, T>>>();
        foreach (var (id, row) in rows)
            foreach (var type in typesOf(row))
            {
                // Without a relation there is no second type to file the row under. The type is
                // skipped silently, and a row with no other types is missing from the result.
                if (!ConfigLoader.TypeRelationMap.TryGetValue(type, out var relation))
                    continue;
                if (!sorted.TryGetValue(relation.buildModeSecondType, out var types))
                    sorted[relation.buildModeSecondType] = types = [];
                if (!types.TryGetValue(type, out var members))
                    types[type] = members = [];
                // Assigning instead of adding lets a row name the same type twice without an
                // exception.
                members[id] = row;
            }
        return sorted;
    }
}
