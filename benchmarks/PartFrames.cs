/*
 * Dresses one character in every available part in turn, in a hidden window, and compares the
 * frames that show a new part with quiet ones. Each round unloads what isn't used, loads all parts
 * again and then spends two frames on each part, one still and one with the change. Run prints the
 * usual frame, the part with the longest median and how often a part wasn't on in time.
 */
using System.Diagnostics;
using System.Numerics;
using Engine.Animation;
using Engine.Assets;
using Engine.Drawing;
using Engine.Platform;
using Veyra.Config;

/// <summary>
/// Times the clothes and faces that new players can choose. They are put on one after the other, as soon as each is loaded.
/// </summary>
static class PartFrames
{
    const int Rounds = 7;

    internal static void Run()
    {
        // SDL reads the hint when its video part starts, so it has to be set before the window is
        // made. No display is needed then.
        SDL.SDL3.SDL_SetHint(SDL.SDL3.SDL_HINT_VIDEO_DRIVER, "offscreen"u8);
        using var window = new Window("Parts", 64, 64, isHidden: true);
        Graphics.DrawWith(new OpenGlDrawer(window.Gl, new Vector2(1280, 720), isOffscreen: true));
        Graphics.Quality = Quality.Low;
        var clock = new ManualClock();
        var loop = new GameLoop(clock);
        Animations.RunIn(loop);
        loop.Render += Graphics.DrawFrame;
        _ = GameProgram.Parts;
        AssetStore.Open("Content", new ContentFolder(ContentFolder.Built)).LoadNow("Layers.asset").Get<LayerTable>()!.Define();
        ConfigLoader.RegLoader(static name => AssetStore.Default.Read($"Config/Data/{name}"));
        BodyParts.InitPartCfg();
        var camera = new Engine.SceneObject("Camera") { Tag = "MainCamera" }.Add<Camera>();
        (camera.Clear, camera.Light) = (ClearFlags.Color, Daylight.Studio);
        camera.Transform.SetPose(new Vector3(0, 1.2f, 2.5f), Angles.ToRotation(new Vector3(0, 180, 0)));
        var body = AssetStore.Default.LoadNow("Prefab/Character/Base/Timeline_Player_Male.prefab")
            .Get<Template>()!.Instantiate().Add<BodyPartsMap>();
        var parts = BodyParts.AvailablePartDict.Values.SelectMany(static some => some).ToArray();
        // Holds one time per round for each part. Two parts with the same number would make this
        // throw.
        var times = parts.ToDictionary(static part => part.id, static _ => new List<double>());
        var still = new List<double>();
        var late = 0;
        for (var round = 0; round < Rounds; round++)
        {
            // Everything is unloaded first, so that it has to be uploaded to the graphics card again.
            body.SetGender(ConfigEnum.Gender.Male);
            AssetStore.Default.UnloadUnused();
            body.RandomChangeCommonAppearance().Forget();
            // Loads all the parts during the 300 frames below, which are 5 seconds of game time,
            // and keeps them until Release.
            var loaded = new LoadedParts(parts);
            for (var i = 0; i < 300; i++)
                Step();
            foreach (var part in parts)
            {
                // The still frame just before each change gives a base that was measured under the
                // same conditions.
                still.Add(Step());
                // Not awaited, because the part is expected to be on after a single step. If the
                // list doesn't name it by then, it counts as late.
                body.ChangePart(part.id).Forget();
                times[part.id].Add(Step());
                if (body.sourcePartList.GetValueOrDefault(part.partType) != part.id)
                    late++;
            }
            // Has to follow the last change; while the parts are held, the next round couldn't
            // unload them.
            loaded.Release();
        }
        var usual = Median(still);
        // Takes the median over the 7 rounds for each part, the fourth of its sorted times, and
        // then the part where that is highest.
        var (worst, longest) = times.Select(static part => (part.Key, Time: Median(part.Value))).MaxBy(static part => part.Time);
        Console.WriteLine($"{parts.Length} parts, one in each second frame, {Rounds} times: usual {usual:0.00} ms, "
            + $"longest {longest:0.00} ms "
            + $"(part {worst}, < {2 * usual:0.00}), {late} of them later than in the next frame (0)");

        double Step()
        {
            var start = Stopwatch.GetTimestamp();
            clock.Advance(1 / 60d);
            loop.Step();
            // Waits until the graphics commands are complete, so that the time includes uploading
            // and drawing and not just handing them over.
            window.Gl.Finish();
            return Stopwatch.GetElapsedTime(start).TotalMilliseconds;
        }
    }

    /// <summary>Returns the median, which ignores rounds that other programs slowed down.</summary>
    static double Median(List<double> times) => times.Order().ElementAt(times.Count / 2);
}
