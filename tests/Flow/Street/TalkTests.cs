/*
 * Sends generated tones through the voice chat in both directions and checks them at the far end.
 * What the player hears is rendered in memory and measured per ear; what Ada hears is counted in
 * packets. Listen drives the game in step with the real clock, because the microphones produce
 * samples in real time, and Talk uses it while holding the key.
 */
using System.Diagnostics;
using Engine.Input;
using Engine.Sound;
using ServerTests;
using Veyra.Config;
using Veyra.Protocol;
using static Veyra.Config.ConfigEnum;

namespace FlowTests.Street;

public class TalkTests
{
    /// <summary>
    /// Tone generates this frequency and ToneIn looks for it. At 450 a block of a fiftieth of a
    /// second holds exactly 9 waves, so the measurement has no partial wave.
    /// </summary>
    const double Pitch = 450;

    /// <summary>A microphone that records a tone in real time.</summary>
    sealed class Tone : ISampleSource
    {
        readonly long start = Stopwatch.GetTimestamp();
        /// <summary>
        /// Samples handed out so far. It is also the position in the wave, which keeps the tone
        /// unbroken from one Read to the next.
        /// </summary>
        int made;

        public int Channels => 1;

        public int Read(Span<short> samples)
        {
            // Gives out only what is due by the clock. After 0.10 seconds with 0.06 already made,
            // 0.04 seconds are due; what doesn't fit into the buffer waits for the next call, and
            // an early call gets 0.
            var count = Math.Clamp((int)(Stopwatch.GetElapsedTime(start).TotalSeconds * VoiceRecorder.Rate) - made, 0, samples.Length);
            for (var i = 0; i < count; i++)
                samples[i] = (short)(9000 * Math.Sin(made++ * Pitch * Math.Tau / VoiceRecorder.Rate));
            return count;
        }
    }

    /// <summary>Ada stands to the right of the player. Both speak through the real server, and each must hear the other.</summary>
    [Fact]
    public void A_voice_is_heard_from_where_its_speaker_stands() => SharedGame.Play((game, server) =>
    {
        VoiceChatManager.OpenMicrophone = static () => new Tone();
        Sounds.OpenInMemory();
        game.RestUntil(() => PlayerManager.IsPlayerSpawned);

        var body = PlayerManager.PlayerTransform!;
        var ear = System.Numerics.Quaternion.Identity;
        using var ada = server.Join("Ada");
        var place = body.Position + body.Right * 3;
        ada.Walk(place);
        game.RestUntil(() => PedManager.PedList.Values.Any(ped => Vector3.Distance(ped.Transform.Position, place) < 1));

        ada.Tell(LogicCmd.SetVoiceRule, new VoiceRuleProto { Rule = Rule(VoiceButton.Global, VoiceButton.Global) });
        using var recorder = new VoiceRecorder(static () => new Tone(),
            (counter, packet) => ada.Tell(LogicCmd.SendVoice, new VoiceProto { Counter = counter, Packet = packet.ToArray() }));
        // This result is dropped, as the voice needs a moment to arrive.
        Listen(seconds: 0.5);
        // The lower limit of 0.5 keeps near silence from passing on the ratio alone.
        Assert.True(Listen(seconds: 2) is var (left, right) && right > 1.5 * left && right > 0.5, $"left {left}, right {right}");
        // Only the ear turns, so the same speaker must now be louder on the left.
        ear = Angles.ToRotation(new Vector3(0, 180, 0));
        Assert.True(Listen(seconds: 1) is var turned && turned.Left > 1.5 * turned.Right, $"Turned round, {turned}");
        Assert.True(VoiceChatManager.LevelOf(ada.Account) > 10);

        var channel = VoiceChatManager.CurChannel;
        VoiceChatManager.SetVoiceChatChannel(VoiceChatChannel.Mute);
        Listen(seconds: 1);
        // The sounds of the street continue.
        Assert.InRange(Listen(seconds: 1).Right, 0, right / 8);

        Assert.Equal(0, ada.Count(LogicCmd.VoiceNtf));
        MicrophoneChoice.Set(VoiceInputMode.PushToTalk);
        game.RestUntil(() => game.Press("btn-confirm"));
        Listen(seconds: 1);
        Assert.Equal(0, ada.Count(LogicCmd.VoiceNtf));
        // There are fifty packets per second, but a second takes longer on a busy machine.
        Assert.InRange(Talk(), 20, 400);
        // The key also works while the map is open. In the chat it writes a letter.
        game.Click(Key.M);
        // Waits until the map has switched off the movement controls, so that the key is tried in
        // that state.
        game.RestUntil(static () => UIManager.IsOpen(PanelEnum.Map) && !InputManager.PlayerControls.PlayerMovement.Jump.IsEnabled);
        Assert.InRange(Talk(), 20, 400);
        game.Click(Key.Escape);
        game.RestUntil(static () => !UIManager.IsOpen(PanelEnum.Map));
        game.Click(Key.Enter);
        game.RestUntil(static () => Devices.IsTyping);
        Assert.Equal(0, Talk());
        game.Click(Key.Escape);
        game.RestUntil(static () => !UIManager.IsOpen(PanelEnum.Chat));
        var sent = ada.Count(LogicCmd.VoiceNtf);
        MicrophoneChoice.Set(VoiceInputMode.OpenMic);
        Listen(seconds: 1);
        Assert.InRange(ada.Count(LogicCmd.VoiceNtf) - sent, 20, 400);
        VoiceChatManager.SetVoiceChatChannel(channel);

        // Holds the key for a second, and returns how many packets Ada gets.
        int Talk()
        {
            var before = ada.Count(LogicCmd.VoiceNtf);
            Marksman.Press(Key.T, true);
            Listen(seconds: 1);
            Marksman.Press(Key.T, false);
            return ada.Count(LogicCmd.VoiceNtf) - before;
        }

        (double Left, double Right) Listen(double seconds)
        {
            // A fiftieth of a second in stereo, with left and right samples alternating.
            var samples = new float[SoundFile.Rate / 50 * 2];
            var (left, right) = (0.0, 0.0);
            var begin = Stopwatch.GetTimestamp();
            for (var heard = 0.0; heard < seconds; heard += 0.02)
            {
                // The target counts from the beginning, so a slow step is caught up rather than
                // added to the delay.
                SpinWait.SpinUntil(() => Stopwatch.GetElapsedTime(begin).TotalSeconds >= heard);
                game.Step();
                // The listener's direction is independent of the player's.
                Sounds.Update(body.Position, ear);
                Sounds.Render(samples);
                (left, right) = (left + ToneIn(samples, 0), right + ToneIn(samples, 1));
            }
            // Dividing by the duration makes calls of different length comparable.
            return (left / seconds, right / seconds);
        }
    });

    /// <summary>Returns how loud the tone is among all other sounds.</summary>
    static double ToneIn(float[] samples, int side)
    {
        // Multiplies one side by a rotating unit vector of the tone's frequency and adds up. The
        // tone accumulates whatever its phase, while other frequencies largely cancel out. The
        // length counts both sides, so a pure tone of amplitude 1 gives about 0.25.
        var sum = System.Numerics.Complex.Zero;
        for (var i = side; i < samples.Length; i += 2)
            sum += samples[i] * System.Numerics.Complex.Exp(new(0, i / 2 * Pitch * Math.Tau / SoundFile.Rate));
        return sum.Magnitude / samples.Length;
    }

    /// <summary>
    /// Finds the id of the rule for a pair of send and hear settings, and throws if the table has
    /// none.
    /// </summary>
    static int Rule(VoiceButton send, VoiceButton hear) => ConfigLoader.VoiceActionRuleMap.Values
        .First(rule => rule.voiceButtonSEND == send && rule.voiceButtonREC == hear && !rule.stemState).id;
}
