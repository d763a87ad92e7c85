/*
 * Loads a small land template from assets in memory and runs frames until its cells are ready. It
 * then checks three results for good and damaged cells: the mesh, the kind of ground and the
 * collision with a ray. The log, the layer and the camera are prepared before the template is
 * instantiated, and worker results arrive only while frames run.
 */
using System.Numerics;
using Engine.Assets;
using Engine.Drawing;
using Engine.Physics;
using EngineTests;

namespace GameTests;

/// <summary>Three cells of rock in a row, 20 m high. The first one's file is cut off, and the second one's is missing.</summary>
public class HillLandTests
{
    const byte Rock = 3;

    [Fact]
    public async Task Damaged_cells_of_the_hills_are_left_out_and_the_others_are_solid()
    {
        var clock = new ManualClock();
        var loop = new GameLoop(clock);
        loop.Render += Graphics.DrawFrame;
        var file = LandCell.Make(static (_, _) => (20, Rock)).Write();
        var assets = new MemoryAssets();
        // Dropping the last byte makes the first file incomplete. Nothing is added for 1_0, though
        // the template lists it, as Cells holds pairs: 0 0, 1 0 and 2 0.
        assets.Add("Land/0_0.bytes", "text", file[..^1]);
        assets.Add("Land/2_0.bytes", "text", file);
        assets.Add("Land.prefab", "template", """
            { "name": "Land", "components": [{ "$type": "HillLand",
                "Folder": "Land", "Cells": [0, 0, 1, 0, 2, 0], "Grounds": ["#9DBE6C"] }] }
            """);
        AssetStore.Open("world", assets);
        await LoaderManager.CreateInstance();
        Layers.Define(6, "Grounds");
        DataFolder.Path = Directory.CreateTempSubdirectory().FullName;
        MLog.Init(true, Core.Logging.LogLevel.Error);
        var camera = new SceneObject("camera") { Tag = "MainCamera" }.Add<Camera>();
        camera.Transform.Position = new Vector3(10, 30, 10);
        AssetStore.Default.LoadNow("Land.prefab").Get<Template>()!.Instantiate();

        Run();
        Assert.Equal([false, false, true], new[] { "Land 0 0", "Land 1 0", "Land 2 0" }
            .Select(static name => Scene.FindByName(name)!.Get<MeshRenderer>()!.Mesh != null));
        // Single means one message for each damaged cell, so a cell must not be tried and reported
        // again on each frame.
        foreach (var name in new[] { "Land 0 0", "Land 1 0" })
            Assert.Single(MLog.LastLines(20), line => line.Contains($"{name} is left out"));

        var (place, rolling) = (new Vector3(600, 25, 100), new Vector3(740, 25, 100));
        Assert.Equal((null, Rock), (HillLand.GroundAt(camera.Transform.Position), HillLand.GroundAt(place)));
        // The two places are 140 m apart in the same cell. The camera covers one, and the added
        // centre asks for solid ground around the other.
        camera.Transform.Position = place;
        ColliderRender.Centers.Add(rolling);
        Run();
        foreach (var above in new[] { place, rolling })
        {
            // The ray starts at 25 m and goes down, so it must meet the rock 5 m below.
            Assert.True(PhysicsWorld.Ray(above, -Vector3.UnitY, out var hit, 100, Layers.Mask("Grounds")), $"{above}");
            Assert.Equal(20, hit.Point.Y, 0.02f);
        }

        void Run()
        {
            for (var i = 0; i < 60; i++)
            {
                Workers.Finish();
                clock.Advance(1 / 30f);
                loop.Step();
            }
        }
    }
}
