using Veyra.Config;

namespace Veyra.Play.Missions;

/// Says a package of lines one after the other: each as a subtitle, with the voice of who speaks, for as long as it takes to read.
public sealed class MissionDialogueManager : BaseManager<MissionDialogueManager>
{
    /// Seconds: for each letter, of the shortest line, and between two lines that say nothing of it.
    const double PerLetter = 0.055, Shortest = 1.6, Pause = 0.35;

    const int Order = 2;

    /// Metres from which one sees who speaks.
    const float Sight = 25;

    /// Each talk has a number, so that one that was stopped doesn't go on in the next.
    int talk;
    int textId = -1;
    Speech? voice;
    DefaultFace? face;

    public static bool IsPlay { get; private set; }

    public static void StartDialogue(int linesPackageID) => Play(linesPackageID, isCall: false).Forget();

    /// Returns when all has been said, or somebody has stopped it.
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
            MLog.Error?.Log(LogModule.Mission + $"There are no lines {package}.");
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
            textId = MuiUtil.ShowNewSubtitles(new SubtitlesInfo(Order, text, 0));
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

    /// Of the neighbour who stands there; null when the player doesn't see him.
    static DefaultFace? FaceOf(string speaker) => PlayerManager.PlayerTransform is { } player
        ? MonsterManager.MonsterMap.Values.FirstOrDefault(npc => npc.Alive()?.NpcCreatorCfg?.name == speaker
            && Vector3.Distance(npc.Transform.Position, player.Position) < Sight)?.Face.Alive() : null;
}
