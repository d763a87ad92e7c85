/*
 * Checks by ear that an EmitterSound with PauseIfInvisible falls silent while the camera looks
 * away from it and is heard again when the camera turns back. Bank and tone are made in memory, so
 * no sound file is read. Hear then drives clock, game loop, workers and mixer together and returns
 * the loudness that the test compares with its limits.
 */
using System.Numerics;
using Engine.Assets;
using Engine.Drawing;
using Engine.Sound;
using Engine.Sound.Mixing;
using EngineTests;
using Veyra.Stage.Audio.Emitters;

namespace GameTests;

public sealed class EmitterTests
{
    const string Bank = """
        {
          "$type": "SoundBank", "Buses": { "Main": "" },
          "Sounds": { "hum": { "Clip": "Hum", "Loop": true, "Near": 10, "Far": 60 } }, "Events": { "Thing_Hum": ["play hum"] }
        }
        """;

    readonly ManualClock clock = new();
    readonly GameLoop loop;
    /// <summary>
    /// Has room for 0.02 s with two values per sample time, the same time by which Hear advances
    /// the clock before each rendering.
    /// </summary>
    readonly float[] samples = new float[SoundFile.Rate / 50 * 2];

    public EmitterTests() => loop = new GameLoop(clock);

    [Fact]
    public async Task An_emitter_can_be_silent_while_out_of_view()
    {
        Graphics.DrawWith(new NullDrawer());
        loop.Render += Graphics.DrawFrame;
        var source = new MemoryAssets();
        source.Add("bank.asset", "data", Bank);
        // One second holds 300 whole waves, so the end of the loop joins its start without a
        // click.
        var tone = Enumerable.Range(0, SoundFile.Rate).Select(static i => MathF.Sin(i * 300 * MathF.Tau / SoundFile.Rate) / 2).ToArray();
        source.Add("Audio/Hum.sound", SoundFile.Kind, SoundFile.Write(tone, 1, isLoop: true));
        AssetStore.Open("emitters", source);
        AssetStore.Default = AssetStore.Find("emitters")!;
        Sounds.OpenInMemory();
        Mixer.Load(AssetStore.Default.LoadNow("bank.asset").Get<SoundBank>()!);
        await AudioManager.CreateInstance();

        var eye = new SceneObject("eye") { Tag = "MainCamera" };
        eye.Add<Camera>();
        var thing = new SceneObject("thing");
        thing.Transform.Position = new Vector3(0, 0, 5);
        thing.Add<MeshRenderer>().Mesh = new Mesh(MeshBuilder.Box(Vector3.One, new Color32(255, 255, 255)));
        var sound = thing.Add<EmitterSound>();
        sound.AudioEvents = ["Thing_Hum"];
        sound.PauseIfInvisible = true;
        sound.FadeOutTime = 0.1f;
        // This result is dropped: the sound gets half a second to settle, longer than the fade of
        // 0.1 s, before it is measured.
        Hear(0.5f);
        Assert.True(Hear(0.2f) > 0.01f);
        // The thing stands at z = 5 before the eye, so half a turn puts it behind the camera.
        eye.Transform.LocalRotation = Angles.ToRotation(new Vector3(0, 180, 0));
        Hear(0.5f);
        Assert.InRange(Hear(0.2f), 0, 1e-4f);
        eye.Transform.LocalRotation = Quaternion.Identity;
        Hear(0.5f);
        Assert.True(Hear(0.2f) > 0.01f);
    }

    /// <summary>Returns the mean loudness during the given number of seconds.</summary>
    float Hear(float seconds)
    {
        var sum = 0f;
        // 0.2 s gives 10 steps. Less than 0.01 s would give none, and the mean would be NaN.
        var count = (int)MathF.Round(seconds * 50);
        for (var i = 0; i < count; i++)
        {
            clock.Advance(0.02);
            loop.Step();
            Workers.Finish();
            Sounds.Update(Vector3.Zero, Quaternion.Identity);
            Workers.Finish();
            Sounds.Render(samples);
            sum += samples.Sum(static sample => sample * sample) / samples.Length;
        }
        return MathF.Sqrt(sum / count);
    }
}
