/*
 * Draws a grid of spectrograms, one cell per sound. Take lists the sound files, keeps one of those
 * whose names differ only in trailing digits, then decodes and draws them in parallel into one
 * pixel array. No lock is needed, because each sound writes only to its own cell.
 */
using Engine.Assets;
using Engine.Sound;
using Soundscape;

namespace PicturesTests;

/// <summary>
/// Spectrograms of all sounds, one take each: time to the right, pitch upwards, loud is bright. Loops show their first seconds.
/// </summary>
public class SoundSheet : PictureTest
{
    /// <summary>
    /// Thirteen columns of 98 take 1274 of the 1280 pixels, and ten rows of 72 fill the height, so
    /// 130 sounds fit.
    /// </summary>
    const int Columns = 13, Width = 98, Height = 72, Gap = 2, Seconds12 = 12 * SoundFile.Rate;

    static readonly char[] digits = [.. "0123456789"];

    protected override void Build() { }

    protected override Picture Take()
    {
        AssetStore.Open("Content", new ContentFolder(BuildContent()));
        // Names such as step1.sound and step2.sound both shorten to step, and the sorting decides
        // which one stays.
        var names = AssetStore.Default.Source.List("Audio/").Order(StringComparer.Ordinal)
            .DistinctBy(static name => name[..^".sound".Length].TrimEnd(digits)).ToArray();
        var pixels = new byte[1280 * 720 * 4];
        for (var alpha = 3; alpha < pixels.Length; alpha += 4)
            pixels[alpha] = 255;
        Parallel.For(0, names.Length, i =>
        {
            SoundClip clip;
            using (var file = AssetStore.Default.Source.Open(names[i]))
                clip = SoundFile.Read(file, names[i]);
            var samples = new short[Math.Min(clip.Length, Seconds12) * clip.Channels];
            new SoundDecoder(clip).Read(samples);
            var left = new float[samples.Length / clip.Channels];
            // Samples of the channels alternate, so this takes the first channel only.
            for (var at = 0; at < left.Length; at++)
                left[at] = samples[at * clip.Channels] / 32768f;
            var drawn = Spectrogram.Draw(left, Width - Gap, Height - Gap);
            for (var y = 0; y < Height - Gap; y++)
                for (var x = 0; x < Width - Gap; x++)
                {
                    var bright = drawn[y * (Width - Gap) + x];
                    var pixel = ((i / Columns * Height + y) * 1280 + i % Columns * Width + x) * 4;
                    // Sounds from index 130 on fall below the picture and are left out.
                    if (pixel >= pixels.Length)
                        return;
                    // Red rises first, then green, then blue: a brightness of 0.5 gives 0.8 red,
                    // 0.4 green and no blue.
                    pixels[pixel] = (byte)(255 * Math.Min(bright * 1.6f, 1));
                    pixels[pixel + 1] = (byte)(255 * Math.Clamp(bright * 1.8f - 0.5f, 0, 1));
                    pixels[pixel + 2] = (byte)(255 * Math.Clamp(bright * 3 - 2, 0, 1));
                }
        });
        return new Picture(1280, 720, pixels);
    }
}
