/*
 * Opens screens that take over keys, cursor and microphone, ends them by closing, by death, by a
 * lost connection and by a change of scene, and checks each time that the controls are as they
 * were. State sums up the controls in one string, which is recorded once before the first screen
 * opens. AssertIsAsBefore compares with it and then talks briefly, counting open microphones
 * through SilentRoom.
 */
using Engine.Assets;
using Engine.Input;
using Engine.Sound;
using Veyra.Protocol;
using static Veyra.Config.ConfigEnum;

namespace FlowTests;

public class TornScreenTests
{
    static readonly PanelEnum[] screens =
    [
        PanelEnum.Social, PanelEnum.SearchFriend, PanelEnum.Career, PanelEnum.NearbyPlayers, PanelEnum.Mail, PanelEnum.AdjustControl,
        PanelEnum.Chat, PanelEnum.PoseWheel, PanelEnum.HandheldWheel,
    ];

    /// <summary>
    /// A count rather than a flag, so that a microphone opened twice or left open shows.
    /// Interlocked keeps it right if other threads open or dispose one.
    /// </summary>
    static int openMicrophones;

    static string State => $"{string.Join(' ', InputManager.CurrentModeNames)}, cursor {CursorManager.CursorVisible}, "
        + $"mouse {InputManager.CanMouseInput}, camera {InputManager.CanCameraInput}, "
        + $"steps {InputManager.PlayerControls.PlayerMovement.Movement.IsEnabled}, microphone {VoiceChatManager.CurInputMode}";

    /// <summary>
    /// Stands for the microphone. It delivers no samples, and only its creation and disposal
    /// matter.
    /// </summary>
    sealed class SilentRoom : ISampleSource, IDisposable
    {
        internal SilentRoom() => Interlocked.Increment(ref openMicrophones);

        public int Channels => 1;

        public int Read(Span<short> samples) => 0;

        public void Dispose() => Interlocked.Decrement(ref openMicrophones);
    }

    /// <summary>The microphone is checked by pressing the key to talk.</summary>
    [Fact]
    public void Keys_cursor_and_microphone_are_restored_however_a_screen_ends()
    {
        using var server = new NearServer();
        using var line = new GoBetween(server.Address);
        PlatformService.Address = line.Address;
        VoiceChatManager.OpenMicrophone = static () => new SilentRoom();
        var game = new PlayedGame(new ContentFolder(FlowContent.Build()));
        game.GoOnUntil(static () => PlayedGame.IsPlaying && !InputManager.IsOff);
        // Must come before the state is recorded, since the input mode is part of it.
        UserSettingManager.AudioControl.PreviewVoiceInputMode(VoiceInputMode.PushToTalk);
        game.Run(seconds: 1);
        var before = State;

        foreach (var screen in screens)
        {
            Open(screen);
            UIManager.GoBack();
            AssertIsAsBefore($"{screen} was closed");
        }

        // Opens all screens on top of each other, so that one event has to end them together.
        Array.ForEach(screens, Open);
        server.Kill();
        game.RestUntil(static () => PlayerManager.Controller!.FsmComp.CurrentState is DeadState);
        game.RestUntil(static () => PlayerManager.Controller!.FsmComp.CurrentState is MoveState);
        AssertIsAsBefore("He died");

        Array.ForEach(screens, Open);
        line.Pull();
        game.RestUntil(static () => NetManager.isDisconnected);
        line.PlugIn();
        game.RestUntil(static () => NetManager.IsConnected && !NetManager.isDisconnected);
        // The screens are still open.
        var open = screens.Count(IsOpen);
        // One screen may have closed with the connection, so 8 of the 9 suffice. Each one left is
        // then closed by its own step back.
        Assert.True(open >= screens.Length - 1);
        for (; open > 0; open--)
            UIManager.GoBack();
        AssertIsAsBefore("The connection was lost");

        Array.ForEach(screens, Open);
        server.Send(scene: 2);
        // Waits for the switch to begin. Otherwise the next wait could be satisfied by the old
        // scene.
        game.RestUntil(static () => LaunchManager.GetCurrentState() is SwitchScene);
        game.RestUntil(static () => PlayedGame.IsPlaying && LaunchManager.GetCurrentState() is not SwitchScene);
        AssertIsAsBefore("He went to another scene");

        void Open(PanelEnum screen)
        {
            UIManager.OpenPanel($"{screen}");
            game.RestUntil(() => IsOpen(screen));
            game.Run(seconds: 0.3);
        }

        void AssertIsAsBefore(string why)
        {
            // The screens have to be gone first, then the controls have to return. Talking comes
            // last because it changes the state while the key is down.
            Until(static () => !screens.Any(IsOpen));
            Until(() => State == before);
            Press(InputKind.KeyDown);
            Until(static () => openMicrophones == 1);
            Press(InputKind.KeyUp);
            Until(static () => openMicrophones == 0);
            Assert.Equal(before, State);

            void Until(Func<bool> isTrue) => game.RestUntil(isTrue, () =>
                $"{why}. Before: {before}. Now: {State}, {openMicrophones} open, {string.Join(' ', screens.Where(IsOpen))}");
        }

        void Press(InputKind kind)
        {
            // Feeds T as a device event, so the key passes through the game's input modes and
            // fails if a screen still blocks it.
            Devices.Feed(new InputEvent(kind, (int)Key.T));
            game.Step();
        }
    }

    static bool IsOpen(PanelEnum panel) => UIManager.TryGetPanel<UIPanel>(panel, out _);
}
