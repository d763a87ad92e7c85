/*
 * Streams a generated world around a moving camera and checks after each frame that no tile is
 * left empty. MakeWorld writes one asset for each tile and one list of coarse cells, and IdOf
 * gives both the ids by which IsShown finds them later. The test loads the scene, drives, jumps,
 * and lets loading settle before it measures allocations. Files load in real time while the clock
 * is set by hand, so coarse cells often have to cover for late tiles.
 */
using System.Numerics;
using Engine.Assets;
using Engine.Drawing;
using Engine.Physics;
using EngineTests;

namespace GameTests;

/// <summary>A world of 4,096 m with one thing in each tile, and in each coarse cell of two sizes.</summary>
public class StreamingTests
{
    /// <summary>
    /// Tiles and LargestCells are layer numbers, not counts. Layer 7 has 64 columns, layer 6 has 32
    /// and layer 5 has 16.
    /// </summary>
    const int Size = 4096, Columns = Size / 64, Tiles = 7, LargestCells = 5;

    readonly ManualClock clock = new();
    readonly GameLoop loop;
    readonly Camera camera;

    public StreamingTests()
    {
        loop = new GameLoop(clock);
        loop.Render += Graphics.DrawFrame;
        AssetStore.Open("world", MakeWorld());
        camera = new SceneObject("camera") { Tag = "MainCamera" }.Add<Camera>();
        // Turned by 45 degrees, the camera drives diagonally: 1,500 m take it from -700 to about
        // 361 on both axes.
        camera.Transform.SetPose(new Vector3(-700, 2, -700), Angles.ToRotation(new Vector3(0, 45, 0)));
        Layers.Define(6, "Grounds");
        var floor = new SceneObject("floor") { Layer = 6 }.Add<BoxCollider>();
        // The box is 2 m high and centred at -1, so the ground is at height 0.
        floor.Center = new Vector3(0, -1, 0);
        floor.Size = new Vector3(Size, 2, Size);
    }

    [Fact]
    public async Task The_streamed_world_has_no_holes_and_steady_frames_allocate_nothing()
    {
        await StreamingSceneManager.CreateInstance();
        // Keeps equal things from being drawn together, because IsShown needs a renderer for each
        // thing.
        StreamingSceneManager.minInstancingCount = int.MaxValue;
        var progress = new List<float>();
        StreamingSceneManager.ChangeScene("Scene/Test", waitAllLoaded: true, progress.Add);
        // An empty list doesn't match either, so this waits for the first report too. The tiny
        // step lets files load while hardly any game time passes.
        while (progress is not [.., >= 1])
            Step(0.0001f);
        Assert.All(progress.SkipLast(1), static share => Assert.True(share < 1));
        AssertNoHole();

        // Moves 1.5 km at 60 m/s.
        for (var i = 0; i < 750; i++)
        {
            camera.Transform.Position += camera.Transform.Forward * 2;
            Step();
            AssertNoHole();
        }
        // Jumps to another place and back.
        foreach (var place in (Vector3[])[new(1900, 2, -1900), camera.Transform.Position])
        {
            camera.Transform.Position = place;
            for (var i = 0; i < 300; i++)
            {
                Step();
                AssertNoHole();
            }
        }
        // Finishing the background work before each frame brings streaming to rest. Otherwise late
        // loads would count as allocations below.
        for (var i = 0; i < 30; i++)
        {
            Workers.Finish();
            Step();
        }
        Assert.InRange(CountTiles(), 16, 100);

        // Counts this thread only. CountTiles and AssertNoHole stay out of the measured frames,
        // since they may allocate themselves.
        var before = GC.GetAllocatedBytesForCurrentThread();
        for (var i = 0; i < 100; i++)
            Step();
        Assert.Equal(0, GC.GetAllocatedBytesForCurrentThread() - before);

        StreamingSceneManager.ChangeScene(null);
        // The tiles must be gone at once, without another frame.
        Assert.Equal(0, CountTiles());
    }

    /// <summary>Runs one frame. Files load in real time, so the world is often late here.</summary>
    void Step(float length = 1 / 30f)
    {
        clock.Advance(length);
        loop.Step();
    }

    /// <summary>Asserts that each tile shows its own thing or that of a coarse cell above it.</summary>
    void AssertNoHole()
    {
        for (var row = 1; row <= Columns; row++)
            for (var column = 1; column <= Columns; column++)
                if (!IsShown(column, row, Tiles) && !IsShown((column + 1) / 2, (row + 1) / 2, Tiles - 1)
                    && !IsShown((column + 3) / 4, (row + 3) / 4, LargestCells))
                    Assert.Fail($"Nothing is shown in column {column}, row {row}, with the camera at {camera.Transform.Position}.");
    }

    static int CountTiles() => Enumerable.Range(0, Columns * Columns).Count(static i => IsShown(i % Columns + 1, i / Columns + 1, Tiles));

    /// <summary>
    /// A registered thing whose mesh is still missing counts as not shown.
    /// </summary>
    static bool IsShown(int column, int row, int layer) =>
        EntityRender.TryGetEntityData(1, IdOf(column, row, layer), out var data) && data!.meshRenderer.Mesh != null;

    /// <summary>
    /// The layer sits above bit 27, and below it the row is multiplied by the layer's number of
    /// columns. Column 1, row 1 of layer 7 gives 1 + 64 = 65 in the lower part. The largest value
    /// there is 64 + 64 * 64 = 4,160, so the parts can't overlap.
    /// </summary>
    static int IdOf(int column, int row, int layer) => column + row * (1 << layer - 1) | layer << 27;

    static MemoryAssets MakeWorld()
    {
        var assets = new MemoryAssets();
        assets.Add("Scene/Test/SceneInfo.asset", "data", $$"""{ "$type": "Veyra.Stage.Streaming.SceneInfo", "width": {{Size}} }""");
        assets.Add("Scene/Test/Material/Plain.mat", "material", "{}");
        assets.Add("Scene/Test/Mesh/Box.asset", "mesh", MeshFile.Write(MeshBuilder.Box(Vector3.One, Color32.Rgb(0xF0573F))));
        var cells = new List<int>();
        for (var row = 1; row <= Columns; row++)
            for (var column = 1; column <= Columns; column++)
            {
                // The centre of a tile of 64 m in a world centred on zero: column 1 is at -2,016
                // and column 64 at 2,016.
                var (id, x, z) = (IdOf(column, row, Tiles), column * 64 - 32 - Size / 2, row * 64 - 32 - Size / 2);
                assets.Add($"Scene/Test/Lods/{id}.asset", "data", $$"""
                    { "$type": "Veyra.Stage.Streaming.LodInstance", "instances": [{
                        "bounds": { "Min": [{{x - 1}}, 0, {{z - 1}}], "Max": [{{x + 1}}, 2, {{z + 1}}] },
                        "lods": [{ "screenRelativeTransitionHeight": 0, "instances": [{{Thing(id, x, z)}}] }] }] }
                    """);
                // Each block of tiles adds its coarse cell once, at its last tile. This gives
                // 1,024 cells of the middle size and 256 of the largest.
                if (row % 2 == 0 && column % 2 == 0)
                    cells.Add(IdOf(column / 2, row / 2, Tiles - 1));
                if (row % 4 == 0 && column % 4 == 0)
                    cells.Add(IdOf(column / 4, row / 4, LargestCells));
            }
        // Keys and values belong together by position, so both are made from the same list. The
        // coarse things all stand at the centre, as the test looks only at their ids.
        assets.Add("Scene/Test/hlodInstance.asset", "data", $$"""
            { "$type": "Veyra.Stage.Streaming.HLodInstance", "hlodKeys": [{{string.Join(',', cells)}}],
              "hlodValues": [{{string.Join(',', cells.Select(static id => $$"""{ "instances": [{{Thing(id, 0, 0)}}] }"""))}}] }
            """);
        return assets;
    }

    /// <summary>
    /// The matrix has three rows for the axes and then the place, with the thing at a height of 1.
    /// </summary>
    static string Thing(int id, int x, int z) => $$"""
        { "instanceId": {{id}}, "gpuInstanceId": {{id}}, "meshGUID": "Box", "materialGUID": ["Plain"], "defaultMaterial": true,
            "matrix": [1, 0, 0, 0, 1, 0, 0, 0, 1, {{x}}, 1, {{z}}] }
        """;
}
