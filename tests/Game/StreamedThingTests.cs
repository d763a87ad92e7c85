/*
 * Loads prefabs, meshes and level-of-detail groups into a small streamed scene and checks where
 * they stand, how they are lit and whether they are drawn. The constructor puts the assets in
 * memory and adds the main camera. Each test then creates the streaming manager, changes to the
 * scene and waits for its path before it registers anything. Loading takes several frames, so the
 * tests run frames until a condition holds. The scene, the registered things and the switches are
 * static, so each test ends by leaving the scene.
 */
using System.Numerics;
using Engine.Assets;
using Engine.Drawing;
using Engine.Physics;
using EngineTests;

namespace GameTests;

/// <summary>Single things of a streamed scene without tiles.</summary>
public class StreamedThingTests
{
    const string Folder = "Scene/Test";

    readonly ManualClock clock = new();
    readonly GameLoop loop;

    public StreamedThingTests()
    {
        loop = new GameLoop(clock);
        loop.Render += Graphics.DrawFrame;
        var assets = new MemoryAssets();
        assets.Add($"{Folder}/SceneInfo.asset", "data", """{ "$type": "Veyra.Stage.Streaming.SceneInfo", "width": 1024 }""");
        assets.Add($"{Folder}/Material/Plain.mat", "material", "{}");
        assets.Add($"{Folder}/Mesh/Box.asset", "mesh", MeshFile.Write(MeshBuilder.Box(Vector3.One, Color32.Rgb(0xF0573F))));
        // The position in the template differs from the one in the test's record, which shows that
        // the record wins. The tiling of 2 by 3 must reach the renderer.
        assets.Add($"{Folder}/Prefab/Kiosk.prefab", "template", """
            { "name": "Kiosk", "position": [9, 9, 9], "components": [{ "$type": "MeshRenderer" }, { "$type": "HLODCustomLightmapController",
              "enableCustomLightmap": true, "customLightmapTexture": "Light.png",
              "customLightmapDirTexture": "Light.png", "customLightmapTiling": [2, 3] }] }
            """);
        assets.Add($"{Folder}/Prefab/Stall.prefab", "template", """{ "name": "Stall" }""");
        assets.Add("Light.png", "texture", TextureFile.Write(1, 1, [[255, 128, 0, 255]], TextureUse.Picture));
        AssetStore.Open("world", assets);
        new SceneObject("camera") { Tag = "MainCamera" }.Add<Camera>();
    }

    [Fact]
    public async Task Streamed_things_have_the_place_and_light_map_of_their_records()
    {
        await StreamingSceneManager.CreateInstance();
        StreamingSceneManager.ChangeScene(Folder);
        RunUntil(static () => StreamingSceneManager.curSceneFilePath != null);

        // The path is relative to the scene's prefab folder. With row vectors the scale comes
        // first, so the translation stays (1, 2, 3) and isn't doubled.
        StaticPrefabRender.Load(new StaticPrefabInstanceData
            { path = "Kiosk.prefab", matrix = Matrix4x4.CreateScale(2) * Matrix4x4.CreateTranslation(1, 2, 3) });
        RunUntil(static () => StaticPrefabRender.allLoaded);
        var kiosk = Scene.FindByName("Kiosk")!;
        Assert.Equal((new Vector3(1, 2, 3), new Vector3(2)), (kiosk.Transform.Position, kiosk.Transform.LocalScale));
        // The light map values are read one frame after loading.
        Step();
        // The first two numbers are the tiling. The template gives no offset, so the last two are
        // zero.
        Assert.Equal(new Vector4(2, 3, 0, 0), kiosk.Get<MeshRenderer>()!.Values?.Get(Property.LightMapPlace));

        // A removed thing leaves its object to the next one of its kind.
        PrefabInstance Stall(int id) =>
            new() { instanceId = id, prefabGUID = $"{Folder}/Prefab/Stall.prefab", matrix = Matrix4x4.CreateTranslation(id, 0, 0) };
        PrefabRender.Register(Stall(1));
        RunUntil(static () => Scene.FindByName("Stall") is { Transform.Position.X: 1 });
        var stall = Scene.FindByName("Stall");
        PrefabRender.UnRegister(Stall(1));
        // The removed object is switched off rather than destroyed, which is what lets the next
        // record use it.
        RunUntil(() => !stall!.IsActive);
        PrefabRender.Register(Stall(2));
        PrefabRender.Register(Stall(3));
        RunUntil(static () => Scene.FindAll<Transform>().Count(static found => found.Object.Name == "Stall") == 2);
        // The first of the two new records gets the old object, and the other one needs a second
        // object.
        Assert.Equal(new Vector3(2, 0, 0), stall!.Transform.Position);

        // A template that the next level of detail shares stays the same object. So does one that returns before it was removed.
        PrefabRender.Register(Stall(2));
        PrefabRender.UnRegister(Stall(2));
        Step();
        // Here the last user goes and comes back within one frame. The ten frames afterwards would
        // reveal a removal that was merely delayed.
        PrefabRender.UnRegister(Stall(2));
        PrefabRender.Register(Stall(2));
        for (var frames = 0; frames < 10; frames++)
            Step();
        Assert.Equal((true, new Vector3(2, 0, 0), 2),
            (stall.IsActive, stall.Transform.Position, Scene.FindAll<Transform>().Count(static found => found.Object.Name == "Stall")));

        // Equal things in this number are usually drawn together. The last one has a light map of its own, so each thing gets a renderer
        // until that one is removed.
        var things = Enumerable.Range(1, StreamingSceneManager.minInstancingCount + 1).Select(Thing).ToArray();
        things[^1].lightMapInfo = new LightMapInfo
            { enableCustomLightMap = true, texturePath = "Light.png", dirTexturePath = "Light.png", tiling = Vector2.One };
        foreach (var thing in things)
            EntityRender.Register(thing, 0, out _, out _);
        RunUntil(() => things.All(EntityRender.IsLoaded));
        // Only the thing with its own light map has values set on its renderer. The first one
        // shares the plain look and has none.
        Assert.Equal(1, RendererOf(things[^1])?.Values?.Get(Property.HasLightMap).X);
        Assert.Null(RendererOf(things[0])!.Values);

        // Now the rest can be drawn together, so their renderers must be gone. The removed thing
        // has no data any more and gives null as well.
        EntityRender.UnRegister(things[^1]);
        Assert.All(things, static thing => Assert.Null(RendererOf(thing)));
        // This removes the last thing a second time, which must be harmless.
        foreach (var thing in things)
            EntityRender.UnRegister(thing);

        StreamingSceneManager.ChangeScene(null);
        Step();
        Assert.True(kiosk.IsDestroyed);
    }

    /// <summary>
    /// The camera is at the origin. The line to the thing at x = 9, z = 12 passes the wall's depth
    /// of 5 at x = 9 * 5 / 12 = 3.75, outside the wall's half width of 3. The line to the other
    /// thing goes through the middle of the wall.
    /// </summary>
    [Fact]
    public async Task Things_behind_a_wall_are_hidden_while_occlusion_culling_is_on()
    {
        await StreamingSceneManager.CreateInstance();
        StreamingSceneManager.ChangeScene(Folder);
        RunUntil(static () => StreamingSceneManager.curSceneFilePath != null);
        var wall = new SceneObject("wall");
        wall.Transform.Position = new Vector3(0, 0, 5);
        wall.Add<BoxCollider>().Size = new Vector3(6, 6, 0.2f);
        EntityInstance behind = ThingAt(1, new Vector3(0, 0, 12)), beside = ThingAt(2, new Vector3(9, 0, 12));
        CustomLodGroup[] groups = [GroupOf(behind), GroupOf(beside)];
        try
        {
            RunUntil(() => groups.All(static group => group.IsLoaded()));
            // With culling off, the wall must hide nothing.
            Assert.Equal((false, false), Hidden());
            StreamingSceneManager.isOpenOcclusionCulling = true;
            Update();
            Assert.Equal((true, false), Hidden());
            StreamingSceneManager.isOpenOcclusionCulling = false;
            Update();
            Assert.Equal((false, false), Hidden());
        }
        finally
        {
            // The switch is static, so it is reset even when an assertion fails. Otherwise it
            // would stay on for later tests.
            StreamingSceneManager.isOpenOcclusionCulling = false;
            foreach (var group in groups)
                CustomLodGroup.ReleaseLodGroup(group);
            wall.Destroy();
            StreamingSceneManager.ChangeScene(null);
            Step();
        }

        (bool Behind, bool Beside) Hidden() => (RendererOf(behind)!.IsOutOfSight, RendererOf(beside)!.IsOutOfSight);

        // The groups are updated by hand before the frame, so a change of the switch reaches the
        // renderers before they are checked.
        void Update()
        {
            foreach (var group in groups)
                group.Update();
            Step();
        }
    }

    /// <summary>
    /// The copy at the kerb carries the car's number. While that number is in the set of those
    /// taken out, the copy has no renderer, and it gets one again once the set is cleared. The
    /// neighbour has number 0 and must stay visible throughout.
    /// </summary>
    [Fact]
    public async Task A_parked_car_that_drives_off_is_no_longer_drawn_at_the_kerb()
    {
        const int car = 7;
        await StreamingSceneManager.CreateInstance();
        StreamingSceneManager.ChangeScene(Folder);
        RunUntil(static () => StreamingSceneManager.curSceneFilePath != null);
        EntityInstance copy = ThingAt(1, new Vector3(0, 0, 12)), neighbour = ThingAt(2, new Vector3(9, 0, 12));
        CustomLodGroup[] groups = [GroupOf(copy, car), GroupOf(neighbour)];
        RunUntil(() => AreShown(true, true));
        TakenOut.Numbers.Add(car);
        RunUntil(() => AreShown(false, true));
        TakenOut.Numbers.Clear();
        RunUntil(() => AreShown(true, true));
        Array.ForEach(groups, CustomLodGroup.ReleaseLodGroup);
        StreamingSceneManager.ChangeScene(null);
        Step();

        bool AreShown(bool isCopy, bool isNeighbour)
        {
            // Each check also updates the groups, so RunUntil drives them while it waits.
            foreach (var group in groups)
                group.Update();
            return (RendererOf(copy) != null, RendererOf(neighbour) != null) == (isCopy, isNeighbour);
        }
    }

    /// <summary>
    /// Makes a group with a single level of detail that holds one thing, with bounds around the
    /// thing's place.
    /// </summary>
    static CustomLodGroup GroupOf(EntityInstance thing, int number = 0) => CustomLodGroup.GetLodGroup(new LodGroupInstance
    {
        bounds = Bounds.Around(thing.matrix.Translation, Vector3.One),
        lods = [new LodContentInstance { instances = [thing] }],
        number = number,
    });

    static EntityInstance Thing(int id) => ThingAt(id, new Vector3(id, 0, 0));

    /// <summary>
    /// Mesh, material and gpuInstanceId are the same for all things made here, so they count as
    /// equal and can be drawn together.
    /// </summary>
    static EntityInstance ThingAt(int id, Vector3 place) =>
        new() { instanceId = id, gpuInstanceId = 1, meshGUID = "Box", materialGUID = ["Plain"], defaultMaterial = true,
            matrix = Matrix4x4.CreateTranslation(place) };

    /// <summary>
    /// Null means that the thing isn't registered or has no renderer of its own.
    /// </summary>
    static MeshRenderer? RendererOf(EntityInstance thing) =>
        EntityRender.TryGetEntityData(1, thing.instanceId, out var data) ? data!.meshRenderer : null;

    /// <summary>
    /// Checks the condition before the first frame, so nothing runs if it already holds. The limit
    /// turns an endless wait into a failure, and the yield gives loading threads a chance to run.
    /// </summary>
    void RunUntil(Func<bool> isDone)
    {
        for (var frames = 0; !isDone(); frames++)
        {
            Assert.True(frames < 10_000);
            Step();
            Thread.Yield();
        }
    }

    void Step()
    {
        clock.Advance(1 / 30f);
        loop.Step();
    }
}
