/*
 * Checks how authored tables become lookups, units, levels, component values, clipped outlines and
 * entity scenes. Most tests write small JSON assets into an in-memory store that the constructor
 * opens, let the loading code read them, and compare the result. AddTable supplies the outer
 * braces and the Config path; Wait steps the game loop until an asynchronous loader has ended.
 * Tables must be in the store before the Init or Load call that reads them.
 */
using CitySim.Core;
using Engine.Assets;
using Engine.Entities;
using EngineTests;
using Veyra.Base.Authored;
using Veyra.Config;
using Veyra.Protocol;

namespace GameTests;

/// <summary>Reads designers' tables, including their typical mistakes.</summary>
public sealed class AuthoredTests
{
    readonly MemoryAssets assets = new();
    readonly GameLoop loop = new(new ManualClock());

    public AuthoredTests()
    {
        // The log is static, and the test framework makes a new instance for each test, so the
        // previous log is ended before the folder changes. A fresh folder leaves a single log
        // file, which the Single call in Errors requires.
        MLog.Destroy();
        DataFolder.Path = Directory.CreateTempSubdirectory().FullName;
        MLog.Init(true, Core.Logging.LogLevel.Info);
        AssetStore.Open("authored", assets);
        // Covers a plain guid, a guid listed twice, one whose asset isn't in the store, and one
        // for a scene. Of the two "twice" rows, the first must win, because Gone.asset doesn't
        // exist.
        AddTable("EditorSheetInfoCofig/EditorSheetInfo", """
            "$type": "EditorSheetInfoConfig", "SheetInfo": [
                { "Guid": "tree", "Path": "Oak.asset" },
                { "Guid": "twice", "Path": "Oak.asset" }, { "Guid": "twice", "Path": "Gone.asset" },
                { "Guid": "gone", "Path": "Gone.asset" }, { "Guid": "docks", "Path": "Config/Data/Scene/Docks.asset" }]
            """);
    }

    /// <summary>The errors in the log, without time and channel.</summary>
    static string[] Errors => [.. File.ReadLines(Directory.GetFiles(Path.Combine(DataFolder.Path, "Log")).Single())
        .Where(static line => line.StartsWith('E')).Select(static line => line[(line.IndexOf(']') + 2)..].Trim())];

    [Fact]
    public void A_mistake_in_a_table_of_flags_only_loses_its_entry()
    {
        // The null and the entry without a flag are skipped. Ids 5 and 7 keep their first paths;
        // the repeats come in the order 7, 5, 5, yet the expected message names each id once, in
        // ascending order.
        AddTable("AssetConfig/SO_IconDB", """
            "$type": "SOCfgFlagAssets", "AllAssetData": [
                { "flag": { "id": 5 }, "assetPath": "five" }, null,
                { "assetPath": "no flag" }, { "flag": { "id": 7 }, "assetPath": "seven" },
                { "flag": { "id": 7 }, "assetPath": "other" },
                { "flag": { "id": 5 }, "assetPath": "other" }, { "flag": { "id": 5 }, "assetPath": "other" }]
            """);
        AddTable("AssetConfig/SO_EffectDB", """ "$type": "SOCfgFlagAssets", "AllAssetData": null """);
        // With the braces from AddTable, this becomes an array that isn't closed, so parsing
        // fails. It must not stop the other tables: PrefabDB still gets flag 11 from
        // SO_AssetFlagToPath.
        AddTable("AssetConfig/SO_PrefabDB", """ "$type": "SOCfgFlagAssets", "AllAssetData": [ """);
        // Both lists fill one map. Items come before players, so flag 1 means "sits" and the
        // player's entry is reported as a duplicate; flag 3 has no timeline and drops out without
        // a FlagData error.
        AddTable("AssetConfig/SO_Timeline", """
            "$type": "SOCfgTimeLine", "ItemAnimConfigs": [{ "flag": { "id": 1 }, "timeline": "Sit.asset" }],
            "PlayerAnimConfigs": [
                { "flag": { "id": 1 }, "timeline": "Stand.asset" },
                { "flag": { "id": 2 }, "timeline": "Stand.asset" }, { "flag": { "id": 3 } }]
            """);
        assets.Add("Sit.asset", "data", """{ "$type": "TimelineAsset", "Tracks": [{ "$type": "ActivationTrack", "Name": "sits" }] }""");
        assets.Add("Stand.asset", "data", """{ "$type": "TimelineAsset", "Tracks": [{ "$type": "ActivationTrack", "Name": "stands" }] }""");
        // An entry with no items doesn't occupy its flag: the second entry for 4 supplies the
        // result, and no duplicate is reported.
        AddTable("InteractConfig/SO_InteractValidatorData", """
            "$type": "InteractValidatorData", "interactValidatorInfos": [
                { "assetFlag": { "id": 4 }, "interactValidatorItems": [] },
                { "assetFlag": { "id": 4 },
                    "interactValidatorItems": [{ "conditionType": "TowardsTheObject", "towardsTheObjectParam": { "radius": 2.5 } }] }]
            """);
        // The first entry for 8 is kept whole, so its click count stays 0 instead of taking the 2
        // of the repeat. Flag 9 gives no type and gets Default.
        AddTable("InteractConfig/InteractOperationData", """
            "$type": "InteractOperationData", "InteractOperationInfos": [
                { "itemFlag": { "id": 8 }, "interactType": "QTELongPress" },
                { "itemFlag": { "id": 8 }, "clickCount": 2 }, { "itemFlag": { "id": 9 }, "clickCount": 3 }]
            """);
        AddTable("AssetConfig/SO_InteractTransitionAsset", """
            "$type": "SOCfgInteractTransition", "ItemAnimConfigs": [{ "flag": { "id": 6 }, "InteractName": "Sit" }]
            """);
        AddTable("AssetConfig/SO_AssetFlagToPath", """
            "$type": "SOCfgAssetFlagToPath", "flagMappings": [{ "flag": { "id": 11 }, "asset": "Lamp.prefab" }]
            """);
        assets.Add("Lamp.prefab", "template", """{ "name": "Lamp" }""");
        AddTable("AssetConfig/SO_UseItemAnim", """ "$type": "SOCfgUseItemAnim", "ItemAnimConfigs": { "201": "HoldDrink" } """);
        Wait(FlagData.Init());

        Assert.Equal(("Lamp.prefab", "HoldDrink"), (FlagData.PrefabDB[11], FlagData.UseItemAnimDB[201]));
        Assert.Equal("5 five, 7 seven", List(FlagData.IconDB, static path => path));
        Assert.Equal("1 sits, 2 stands", List(FlagData.TimelineDB, static timeline => timeline.Tracks[0].Name));
        Assert.Equal("4 TowardsTheObject 2.5",
            List(FlagData.InteractValidatorDB, static all => $"{all[0].conditionType} {all[0].towardsTheObjectParam.radius}"));
        Assert.Equal("8 QTELongPress 0, 9 Default 3",
            List(FlagData.InteractOperationDB, static info => $"{info.interactType} {info.clickCount}"));
        Assert.Equal("6 Sit", List(FlagData.InteractTransitionDB, static info => info.InteractName));
        Assert.Equal(0, FlagData.EffectDB.Count + FlagData.TextureDB.Count);
        // Sorted, so the order of loading doesn't matter, and compared as a complete list, so that
        // a further FlagData error would fail the test.
        Assert.Equal(
        [
            "FlagData LoadIconDB Icon Flag 5, 7 in Config/AssetConfig/SO_IconDB.asset is already exists",
            "FlagData LoadInteractOperationDB Operation Flag 8 in Config/InteractConfig/InteractOperationData.asset is already exists",
            "FlagData LoadInteractTimelineDB Timeline Flag 1 in Config/AssetConfig/SO_Timeline.asset is already exists",
        ], Errors.Where(static line => line.StartsWith("FlagData")).Order());
        Assert.Contains(Errors, static line => line.Contains("SO_PrefabDB"));
    }

    [Fact]
    public void Tables_are_searched_by_flag_name_and_text_id()
    {
        assets.Add("Oak.prefab", "template", """{ "name": "oak" }""");
        assets.Add("Ash.prefab", "template", """{ "name": "ash" }""");
        // The first asset for flag 4 wins. The entry without a flag must not be found by the
        // default flag, which would otherwise return Ash.prefab.
        AddTable("Trees", """
            "$type": "SOCfgAssetFlagToPath", "flagMappings": [
                { "flag": { "id": 4 }, "asset": "Oak.prefab" }, { "flag": { "id": 4 }, "asset": "Ash.prefab" }, { "asset": "Ash.prefab" }]
            """);
        assets.Add("Wave.asset", "data", """{ "$type": "Transition", "FadeTime": 0.3 }""");
        AddTable("Moves", """
            "$type": "SOCfgClipAssetFlagToPath", "flagMappings": [{ "flag": { "id": 6 }, "asset": "Wave.asset" }, { "flag": { "id": 7 } }]
            """);
        AddTable("Actor", """ "$type": "SOCfgGASActorModel", "actorID": { "id": 3 }, "actorModelAssetFlag": { "id": 4 } """);
        // Flags are found by id or by full name. Id 5 returns the first of its two entries, whose
        // actual name is the part after the dot; "Stunned" alone finds nothing. Only id 2 counts
        // as a root.
        AddTable("Flags", """
            "$type": "GamePlayFlagConfig", "allFlags": [
                { "id": 2, "name": "State" },
                { "id": 5, "name": "State.Stunned", "level": 1 }, { "id": 5, "name": "State.Rooted", "level": 1 }]
            """);
        // Split at semicolons, the text gives "12", "x", " 13" and an empty piece. Only 12 and 13
        // may match; the search covers 0 to 19, so a bad piece read as 0 would show.
        AddTable("Guide", """ "$type": "SOCfgTaskGuideState", "taskStateMaps": [{ "copyIds": "12;x; 13;" }] """);

        var trees = Load<SOCfgAssetFlagToPath>("Trees");
        Assert.Equal(("Oak.prefab", null), (trees.GetPrefabByFlag(new(4))?.Address, trees.GetPrefabByFlag(default)));
        Assert.Equal((true, false), (trees.HasFlag(new(4)), trees.HasFlag(new(9))));
        Assert.Equal(("oak", null), (trees.InstantiatePrefabByFlag(new(4), null)?.Name, trees.InstantiatePrefabByFlagId(9, null)));
        var moves = Load<SOCfgClipAssetFlagToPath>("Moves");
        Assert.Equal((0.3f, null), (moves.GetTransitionByFlag(new(6))?.FadeTime, moves.GetTransitionByFlagId(7)));
        var actor = Load<SOCfgGASActorModel>("Actor");
        Assert.Equal((4, true, false), (actor.GetActorPrefab().id, actor.HasActorID(new(3)), actor.HasActorID(new(4))));
        var flags = Load<GamePlayFlagConfig>("Flags");
        Assert.Equal(("Stunned", "State", null),
            (flags.GetFlag(5)?.GetActualName(), flags.GetFlag("State")?.GetActualName(), flags.GetFlag("Stunned")));
        Assert.Equal(2, Assert.Single(flags.GetRootFlags()).id);
        var guide = Load<SOCfgTaskGuideState>("Guide").taskStateMaps[0];
        Assert.Equal([12, 13], Enumerable.Range(0, 20).Where(guide.ReturnTaskStateInfo));
    }

    [Theory]
    [InlineData("tree", "oak")]
    [InlineData("twice", "oak")]
    [InlineData("gone", null)]
    [InlineData("unknown", null)]
    [InlineData("", null)]
    [InlineData(null, null)]
    public void Content_is_found_by_its_guid(string? guid, string? name)
    {
        // Only Oak.asset is added, so the guid "gone" leads to a missing asset and must give null,
        // as must an unknown, empty or null guid.
        assets.Add("Oak.asset", "data", """
            { "$type": "Character", "ItemName": "oak",
                "interactPoint": [{ "guide_txt": { "ACTIVATE": "Shake" },
                    "interacting": { "interacting_effects": [{ "$type": "OpenShop", "shop_id": 3 }] } }] }
            """);
        Wait(EditorConfigManager.Init());
        var found = Wait(EditorConfigManager.LoadConfig<Character>(guid));
        Assert.Equal(name, found?.ItemName);
        if (found is { interactPoint: [var point] })
            Assert.Equal(("Shake", 3),
                (point.guide_txt[InteractionType.ACTIVATE], Assert.IsType<OpenShop>(point.interacting.interacting_effects[0]).shop_id));
    }

    [Fact]
    public void The_units_of_a_scene_are_found_in_its_folder()
    {
        // The sheet maps "docks" to Config/Data/Scene/Docks.asset; the scene's file name, Docks,
        // then selects this folder below SceneInfo.
        AddTable("Data/SceneInfo/Docks/SceneUnit/Unit",
            """ "$type": "SceneCharacterItem", "unitlist": [{ "asset_guid": "crane", "position": [1, 2, 3] }] """);
        Wait(EditorConfigManager.Init());
        Assert.Equal("crane", Wait(EditorConfigManager.GetSceneAllUnitByScene(new() { Guid = "docks" }))?.unitlist[0].asset_guid);
        Assert.Null(Wait(EditorConfigManager.GetSceneAllUnitByScene(new() { Guid = "nowhere" })));
    }

    /// <summary>If a level can't be loaded, the units of the previous level stay.</summary>
    [Fact]
    public void A_level_loads_its_units()
    {
        AddTable("Data/Scene/Docks", """ "$type": "Scene", "Guid": "docks" """);
        AddTable("Data/SceneInfo/Docks/SceneUnit/Unit", """ "$type": "SceneCharacterItem", "unitlist": [{ "asset_guid": "crane" }] """);
        Wait(EditorConfigManager.Init());
        // The order matters: "docks" loads the crane, and the unknown and the empty guid must then
        // leave it in place.
        foreach (var level in new[] { "docks", "nowhere", "" })
        {
            LevelManager.RefreshData(new LevelTriggerInfoNtf { TriggerGroupGuid = level });
            Wait(LevelManager.Load());
            Assert.Equal("crane", Assert.Single(LevelManager.CurrentLevelSceneUnitInstances).asset_guid);
        }
    }

    [Fact]
    public void A_changed_component_keeps_the_values_set_in_its_units()
    {
        var detail = new ComponentDetail("Lamp", "lamp", [Parameter("a", "color", "5"), Parameter("b", "power", "7")]);
        // Properties are matched by guid, not by name: b takes its new name but keeps the value 7,
        // a disappears because the new definition lacks it, and c starts with the given 9.
        detail.SynchronizeProperties([Parameter("b", "strength", "0"), Parameter("c", "range", "9")]);
        Assert.Equal("strength 7, range 9",
            string.Join(", ", detail.properties.Select(static property => $"{property.name} {property.value}")));
        Assert.NotEqual(detail.componentDetailGUID, detail.Clone().componentDetailGUID);

        static Property Parameter(string guid, string name, string value) => new() { paramterGUID = guid, name = name, value = value };
    }

    [Fact]
    public void A_map_is_restored_from_its_pairs()
    {
        var map = new DictionaryStringInt();
        map.KeyValues.AddRange([new("b", 2), new("a", 1), new("b", 3)]);
        // Fills the map from the pairs, where the first "b" wins. The test compares KeyValues, so
        // OnBeforeSerialize has to write the sorted map back before the assertion.
        map.OnAfterDeserialize();
        map.SortByKeyAscending();
        map.OnBeforeSerialize();
        Assert.Equal([new("a", 1), new("b", 2)], map.KeyValues);
    }

    [Theory]
    [InlineData(1, "-0.5 -0.5, 0.5 -0.5, 0.5 0.5, -0.5 0.5")]
    [InlineData(0.2f, "-0.2 -0.2, 0.2 -0.2, 0.2 0.2, -0.2 0.2")]
    public void An_outline_is_clipped_to_its_cell(float half, string corners)
    {
        var outline = new List<Vector3> { new(-half, 0, -half), new(half, 0, -half), new(half, 0, half), new(-half, 0, half) };
        // Changes the list itself. The cell reaches 0.5 from its centre on X and Z: the square of
        // half width 1 is cut to 0.5, the one of 0.2 stays as it is.
        CollisionChecker.CheckCollision(outline);
        Assert.Equal(corners.Split(", ").Order(),
            outline.Select(static corner => FormattableString.Invariant($"{corner.X:0.##} {corner.Z:0.##}")).Order());
        outline = [.. outline.Select(static corner => corner + new Vector3(9, 0, 0))];
        CollisionChecker.CheckCollision(outline);
        Assert.Empty(outline);
    }

    [Fact]
    public void City_scenes_are_loaded_by_name_and_missing_ones_are_not_waited_for()
    {
        // This test has made neither the world nor the collector table yet. The index returned
        // must count as loaded, or a caller would wait for a scene that can't come.
        Assert.True(EntityLoaderManager.IsLoadedByIndex(EntityLoaderManager.LoadSceneAsyncIndex("City")));

        AddTable("EntityAssetCollector", """ "$type": "EntityAssetCollector", "EntityScenes": { "City": "City.entities" } """);
        // A temporary world with one entity provides the content of the scene file; it's disposed
        // before the default world is made.
        using (var made = new EntityWorld())
        {
            made.Create();
            assets.Add("City.entities", EntitySceneLoader.FileKind, made.Save());
        }
        var world = DefaultWorldUtils.CreateWorld();
        var before = world.Count;
        var first = EntityLoaderManager.LoadSceneAsyncIndex("City");
        Assert.False(EntityLoaderManager.IsLoadedByIndex(first));
        Wait(EntityLoaderManager.LoadSceneAwait("City"));
        // The table has no Village, so this must end without adding entities; the count below
        // comes from the two loads of City.
        Wait(EntityLoaderManager.LoadSceneAwait("Village"));
        // Each load adds two entities: the saved one, and one that represents the scene.
        Assert.Equal(before + 4, world.Count);
        Wait(EntityLoaderManager.UnloadScene(first));
        Assert.Equal(before + 2, world.Count);
        Wait(EntityLoaderManager.Clear());
        Assert.Equal(before, world.Count);
        DefaultWorldUtils.DisposeWorld();
    }

    static string List<T>(Dictionary<int, T> map, Func<T, string> text) =>
        string.Join(", ", map.OrderBy(static entry => entry.Key).Select(entry => $"{entry.Key} {text(entry.Value)}"));

    void AddTable(string name, string text) => assets.Add($"Config/{name}.asset", "data", "{" + text + "}");

    static T Load<T>(string name) where T : class => AssetStore.Default.LoadNow($"Config/{name}.asset").Get<T>()!;

    T Wait<T>(Task<T> task)
    {
        // The cast selects the other overload; without it, the method would call itself without
        // end.
        Wait((Task)task);
        return task.GetAwaiter().GetResult();
    }

    /// <summary>Runs frames until the task has ended. Objects are destroyed at the end of a frame.</summary>
    void Wait(Task task)
    {
        // Runs at least one frame even for a finished task, so objects destroyed at a frame's end
        // are gone before the caller counts them. GetResult then throws the task's own exception,
        // not an AggregateException.
        do
            loop.Step();
        while (!task.IsCompleted);
        task.GetAwaiter().GetResult();
    }
}
