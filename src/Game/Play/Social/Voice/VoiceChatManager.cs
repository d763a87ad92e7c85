using Engine.Sound;
using Veyra.Config;
using Veyra.Protocol;
using static Veyra.Config.ConfigEnum;

namespace Veyra.Play.Social.Voice;

/// <summary>Runs the voice chat. When the player enters a scene, his microphone is off and he hears everybody nearby.</summary>
public sealed class VoiceChatManager : BaseManager<VoiceChatManager>
{
    /// <summary>Voice level from 0 to 100 above which the speaker's mouth moves.</summary>
    const int Quiet = 12;
    /// <summary>Seconds for which the mouth moves each time.</summary>
    const float Syllable = .15f;

    /// <summary>Players who have spoken, by account id. The network thread adds to it; lock <see cref="gate"/> before any access.</summary>
    readonly Dictionary<ulong, Speaker> speakers = [];
    readonly Lock gate = new();
    readonly VoiceProto sent = new();
    VoiceRecorder? recorder;
    VoiceButton sendButton = VoiceButton.Off, receiveButton = VoiceButton.Global;
    VoiceInputMode inputMode = VoiceInputMode.Disable;
    VoiceChatChannel channel;

    /// <summary>Whether the push-to-talk key is held.</summary>
    bool isHeld;

    sealed class Speaker
    {
        internal readonly HeardVoice Voice = new();
        internal DefaultFace? Face;
        internal volatile bool IsTeam;
        internal uint Sound;

        internal void End() => Sound = 0;
    }

    /// <summary>Opens the microphone. Tests replace it with a recording.</summary>
    public static Func<ISampleSource?> OpenMicrophone { get; set; } = static () => Microphone.Open(VoiceRecorder.Rate);

    public static VoiceInputMode CurInputMode => p_instance?.inputMode ?? VoiceInputMode.Disable;

    public static VoiceChatChannel CurChannel => p_instance?.channel ?? VoiceChatChannel.OpenWorld;

    /// <summary>Returns how loudly a player speaks now, from 0 to 100.</summary>
    public static int LevelOf(ulong account)
    {
        if (p_instance is not { } manager)
            return 0;
        lock (manager.gate)
            return manager.speakers.TryGetValue(account, out var speaker) && speaker.Sound != 0 ? speaker.Voice.Level : 0;
    }

    /// <summary>How loudly the player himself speaks, from 0 to 100.</summary>
    public static int OwnLevel => p_instance?.recorder?.Level ?? 0;

    public static void SetVoiceInputMode(VoiceInputMode mode)
    {
        var manager = p_instance!;
        manager.inputMode = mode;
        manager.sendButton = mode switch
        {
            VoiceInputMode.OpenMic => VoiceButton.Global,
            VoiceInputMode.TeamOnly => VoiceButton.Team,
            VoiceInputMode.PushToTalk when manager.sendButton != VoiceButton.Off => manager.sendButton,
            VoiceInputMode.PushToTalk => VoiceButton.Global,
            _ => VoiceButton.Off,
        };
        manager.Route();
        EventManager.SendEvent(VoiceEvents.SwitchVoiceChatInputMode, mode);
    }

    public static void SetVoiceChatChannel(VoiceChatChannel channel)
    {
        var manager = p_instance!;
        manager.channel = channel;
        manager.receiveButton = channel switch
        {
            VoiceChatChannel.OpenWorld => VoiceButton.Global,
            VoiceChatChannel.TeamOnly => VoiceButton.Team,
            VoiceChatChannel.Mute => VoiceButton.Off,
            _ => manager.receiveButton,
        };
        manager.Route();
        EventManager.SendEvent(VoiceEvents.SwitchVoiceChatChannel, channel);
    }

    protected override Task OnInit()
    {
        NetManager.HearAtOnce(LogicCmd.VoiceNtf, Take);
        Listen(PlaceEvents.EnterScene, _ => Begin());
        Listen(TeamEvents.UpdateTeamInfo, Route);
        Listen(ConnectionEvents.LogoutSuccess, End);
        return Task.CompletedTask;
    }

    protected override void OnUpdate(float deltaTime)
    {
        var isPressed = inputMode == VoiceInputMode.PushToTalk && InputManager.PlayerControls.VoiceTalk.PressToTalk.IsPressed;
        if (isPressed != isHeld)
        {
            isHeld = isPressed;
            Route();
        }
        if (recorder is { IsDeaf: true })
            GiveUpRecording();
        lock (gate)
            foreach (var (account, speaker) in speakers)
                Hear(account, speaker);
    }

    protected override void OnShutdown() => End();

    void Begin()
    {
        receiveButton = VoiceButton.Global;
        channel = VoiceChatChannel.OpenWorld;
        var settings = UserSettingManager.AudioControl;
        settings.PreviewVoiceInputMode(settings.GetVoiceInputMode() == VoiceInputMode.PushToTalk ? VoiceInputMode.PushToTalk
            : VoiceInputMode.Disable);
        EventManager.SendEvent(VoiceEvents.SwitchVoiceChatChannel, channel);
    }

    void End()
    {
        recorder?.Dispose();
        recorder = null;
        lock (gate)
        {
            foreach (var speaker in speakers.Values)
                Engine.Sound.Mixing.Mixer.Stop(speaker.Sound);
            speakers.Clear();
        }
    }

    /// <summary>
    /// Applies the rule for the chosen modes and the team. The server applies the same rule, so a changed client can't hear more.
    /// </summary>
    void Route()
    {
        foreach (var rule in ConfigLoader.VoiceActionRuleMap.Values)
        {
            if (rule.voiceButtonSEND != sendButton || rule.voiceButtonREC != receiveButton || rule.stemState != TeamManager.IsInTeam)
                continue;
            if (NetManager.IsConnected)
                NetCmd.SetVoiceRule(new VoiceRuleProto { Rule = rule.id });
            SetRecording(rule.enableSend && (inputMode != VoiceInputMode.PushToTalk || isHeld));
            return;
        }
        MLog.Warning?.Log(LogModule.Voice + "VoiceChat: No configuration found for "
            + receiveButton.ToString() + " _curSendButton : " + sendButton.ToString());
    }

    void SetRecording(bool isWanted)
    {
        if (isWanted == (recorder != null))
            return;
        recorder?.Dispose();
        recorder = isWanted ? new VoiceRecorder(OpenMicrophone, Send) : null;
    }

    /// <summary>Switches the voice input off and tells the player that there is no microphone.</summary>
    void GiveUpRecording()
    {
        SetRecording(false);
        if (inputMode != VoiceInputMode.PushToTalk)
            UserSettingManager.AudioControl.PreviewVoiceInputMode(VoiceInputMode.Disable);
        MuiUtil.Refuse("#没有找到麦克风");
    }

    /// <summary>Sends a recorded packet. Called on the recorder's thread.</summary>
    void Send(int counter, ReadOnlyMemory<byte> packet)
    {
        sent.Counter = counter;
        sent.Packet = packet.ToArray();
        NetManager.SendAtOnce(LogicCmd.SendVoice, sent);
    }

    /// <summary>Stores a received packet. Called on the network thread.</summary>
    void Take(VoiceProto voice)
    {
        if (voice.Packet is not { } packet)
            return;
        Speaker? speaker;
        lock (gate)
            if (!speakers.TryGetValue(voice.Speaker, out speaker))
                speakers[voice.Speaker] = speaker = new Speaker();
        speaker.IsTeam = voice.IsTeam;
        speaker.Voice.Add(voice.Counter, packet);
    }

    /// <summary>
    /// Plays a player's voice and moves his mouth. Voices of the team have no position; all others come from where the player stands.
    /// </summary>
    static void Hear(ulong account, Speaker speaker)
    {
        if (speaker.Sound != 0 && speaker.Voice.Level > Quiet)
            speaker.Face.Alive()?.Speak(Syllable);
        if (speaker.Sound != 0 || !speaker.Voice.IsReady)
            return;
        var seen = BodyOf(account);
        speaker.Face = seen?.GetInChildren<DefaultFace>();
        var body = speaker.IsTeam ? null : seen;
        if (body == null && !speaker.IsTeam)
            return;
        speaker.Sound = Engine.Sound.Mixing.Mixer.Play(speaker.IsTeam ? "Voice_Team"
            : "Voice_Near", speaker.Voice, body, speaker.End);
    }

    static Engine.SceneObject? BodyOf(ulong account)
    {
        foreach (var ped in PedManager.PedList.Values)
            if (ped.Data?.BaseInfo?.Id == account)
                return ped.Alive()?.Object;
        return null;
    }
}
