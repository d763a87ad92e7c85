using Veyra.Config;

namespace Veyra.Play.Missions;

/// <summary>Plays a dialogue line by line. Each line has a subtitle and a voice, and takes as long as it needs to be read.</summary>
public sealed class MissionDialogueManager : BaseManager<MissionDialogueManager>
{
    /// <summary>Seconds of reading time per letter.</summary>
    const double PerLetter = 0.055;

    /// <summary>Shortest time in seconds for a line.</summary>
    const double Shortest = 1.6;

    /// <summary>Seconds between two lines if the table gives no time.</summary>
    const double Pause = 0.35;

    const int Order = 2;

    /// <summary>Distance in metres within which the speaker's mouth moves.</summary>
    const float Sight = 25;

    /// <summary>Number of the latest dialogue. The loop of an earlier one stops.</summary>
    int talk;
    int textId = -1;
    Speech? voice;
    DefaultFace? face;

    public static bool IsPlay { get; private set; }

    public static void StartDialogue(int linesPackageID) => Play(linesPackageID, isCall: false).Forget();

    /// <summary>Plays a dialogue. Returns when it has ended or was stopped.</summary>
    public static Task Play(int linesPackageID, bool isCall) => p_instance!.Say(linesPackageID, isCall);

    public static void StopDialogue()
    {
        if (!IsPlay)
            return;
        IsPlay = false;
        p_instance!.talk++;
        p_instance.Hush();
        EventManager.SendEvent(OfferEvents.TalkChanged);
    }

    async Task Say(int package, bool isCall)
    {
        StopDialogue();
        if (!ConfigLoader.LinesPackageMap.TryGetValue(package, out var lines))
        {
            MLog.Error?.Log(LogModule.Mission + $"The table LinesPackage has no dialogue {package}.");
            return;
        }
        IsPlay = true;
        EventManager.SendEvent(OfferEvents.TalkChanged);
        var own = ++talk;
        for (var id = lines.linesTemplateIdHead; id <= lines.linesTemplateIdTail; id++)
        {
            if (!ConfigLoader.LinesTemplateMap.TryGetValue(id, out var line))
                continue;
            var text = LocalizationManager.Translate($"Lines_{id}");
            // The name of the speaker ends at the first colon.
            var shown = text.Split([": ", "："], 2, default) is [var speaker, var words] ? SubtitlesInfo.Say(speaker, words) : text;
            textId = MuiUtil.ShowNewSubtitles(new SubtitlesInfo(Order, shown, 0));
            var wide = text.Any(static letter => letter > 0x2E80) ? 3 : 1;
            var seconds = Math.Max(text.Length * wide * PerLetter, Shortest);
            if (!string.IsNullOrEmpty(line.audioEventId))
                voice = new Speech(isCall || lines.linesVoiceType == ConfigEnum.VoiceType.VoicePhoneCall
                    ? line.audioEventId + "_Phone" : line.audioEventId, lines.name, seconds);
            face = isCall ? null : FaceOf(lines.name);
            face?.Speak((float)seconds);
            await Frame.Delay(seconds);
            if (own != talk)
                return;
            Hush();
            await Frame.Delay(line.time > 0 ? line.time / 1000 : Pause);
            if (own != talk)
                return;
        }
        IsPlay = false;
        EventManager.SendEvent(OfferEvents.TalkChanged);
        EventManager.SendEvent(MissionEvents.MissionDialoguePlayEnd);
    }

    void Hush()
    {
        MuiUtil.RemoveSubtitles(textId);
        voice?.Stop();
        voice = null;
        face.Alive()?.Speak(0);
        face = null;
    }

    /// <summary>Returns the face of the character who speaks; null if he isn't near the player.</summary>
    static DefaultFace? FaceOf(string speaker) => PlayerManager.PlayerTransform is { } player
        ? MonsterManager.MonsterMap.Values.FirstOrDefault(npc => npc.Alive()?.NpcCreatorCfg?.name == speaker
            && Vector3.Distance(npc.Transform.Position, player.Position) < Sight)?.Face.Alive() : null;
}
