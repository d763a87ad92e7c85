/*
 * Switches the renderer from preset to preset and watches the frames that follow, in two ways that
 * share the list of presets and Open. The test plays four frames after each change and compares
 * their brightness with that of the very first frame. Measure plays 60 frames after a change and
 * prints how long they took. Both apply a preset through RenderQuality and move the camera a
 * little before each step, so no two frames have the same view.
 */
using System.Diagnostics;
using Engine.Assets;
using Veyra.Play.Settings;
using Xunit;

namespace PicturesTests;

/// <summary>The player chooses another quality during a walk. ./test --time PresetChanges prints the cost of the frames after it.</summary>
public class PresetChanges
{
    static readonly PresetQuality[] presets = [PresetQuality.Low, PresetQuality.Medium, PresetQuality.High, PresetQuality.Ultra];

    [Fact]
    public void Every_change_between_presets_works_without_a_black_picture()
    {
        var errors = new List<string>();
        // Listens before Open is called, so that errors logged while the city loads fail the test
        // too.
        Log.Written += (level, text, _) =>
        {
            if (level >= Core.LogLevel.Error)
                errors.Add(text);
        };
        var (camera, settings) = Open(640, 360);
        // Zero means that nothing has been measured yet. The first frame, at Low, sets the
        // reference for all presets.
        var usual = 0f;
        foreach (var from in presets)
            foreach (var to in presets)
                foreach (var preset in (PresetQuality[])[from, to])
                {
                    RenderQuality.ApplyRendererSettingsData(settings.GetPresetByQuality(preset), preset);
                    for (var frame = 0; frame < 4; frame++)
                    {
                        camera.Transform.Position += camera.Transform.Forward * 0.03f;
                        Stage.Step();
                        var brightness = Brightness(Graphics.Read());
                        usual = usual == 0 ? brightness : usual;
                        // With a reference of 100, a brightness of 95 passes and 93 fails. A
                        // reference of 0 fails as well, because 0 is not less than 0, so a run
                        // that is black from the start can't pass.
                        Assert.True(MathF.Abs(brightness - usual) < usual * 0.06f,
                            $"{from} to {to}, frame {frame} of {preset}: {brightness:0} instead of {usual:0}.");
                    }
                }
        Assert.Empty(errors);
    }

    /// <summary>
    /// Measures the change from each preset to each other: the frames of the first two seconds against the following ones.
    /// </summary>
    internal static void Measure()
    {
        const int frames = 60;
        var (camera, settings) = Open(1280, 720);
        foreach (var from in presets)
            foreach (var to in presets.Where(to => to != from))
            {
                // These times are dropped: the call only makes sure that the next one starts from
                // the other preset.
                Play(from);
                var first = Play(to);
                // Applies the same preset once more for comparison. Sorting puts the median near
                // the middle, at index 30 of 60, and the longest time at the end.
                var usual = Play(to).Order().ToArray();
                var longest = first.Max();
                Console.WriteLine($"{from} to {to}: longest {longest:0} ms, frame {Array.IndexOf(first, longest)}; "
                    + $"then {usual[frames / 2]:0} ms, {usual[^1]:0} at most");
            }

        double[] Play(PresetQuality preset)
        {
            RenderQuality.ApplyRendererSettingsData(settings.GetPresetByQuality(preset), preset);
            // The spread runs the lazy query at once, so all frames are played before Play returns
            // and another preset is applied.
            return [.. Enumerable.Range(0, frames).Select(_ =>
            {
                camera.Transform.Position += camera.Transform.Forward * 0.001f;
                var start = Stopwatch.GetTimestamp();
                Stage.Step();
                Stage.WaitForPicture();
                return Stopwatch.GetElapsedTime(start).TotalMilliseconds;
            })];
        }
    }

    static (Camera, RendererSettingsCollection) Open(int width, int height)
    {
        return (CityPicture.OpenCorner(width, height), AssetStore.Default.LoadNow("Config/GameConfig/RendererSettingsCollectionPC.asset")
            .Get<RendererSettingsCollection>()!);
    }

    static float Brightness(Picture picture)
    {
        var sum = 0L;
        for (var i = 0; i < picture.Pixels.Length; i += 4)
            sum += picture.Pixels[i] + picture.Pixels[i + 1] + picture.Pixels[i + 2];
        // Three of the four values of each pixel are summed, so the mean divides by three quarters
        // of the length. Two pixels with a sum of 600 give 600 / 0.75 / 8 = 100.
        return sum / 0.75f / picture.Pixels.Length;
    }
}
