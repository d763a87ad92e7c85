namespace Veyra.Play.Activities;

/// A talk between the player and somebody else: line by line, then the questions, each with a key. Whoever walks away ends it, or Escape.
public static class DialogueManager
{
    const string Book = "Talks/Talks.asset", Sign = "UI/Signs/chat.sign";

    /// Seconds for a line, and for each of its letters: one Chinese sign says as much as three others.
    const float LineTime = 1.3f, LetterTime = 0.055f, SignTime = 0.17f;

    /// Metres from which one doesn't hear the other any more.
    const float Earshot = 3.5f;

    static readonly string[] tempers = ["Shy", "Calm", "Grumpy", "Tough", "Proud"];

    static TalkBook? book;

    static bool isLeft;

    public static bool IsTalking { get; private set; }

    /// The name of what he has to say; null for nothing.
    public static string? TalkOf(MonsterController npc)
    {
        if (book == null || npc.NpcCreatorCfg is not { } row)
            return null;
        return book.Talks.ContainsKey(row.name) ? row.name : tempers.ElementAtOrDefault(row.behaviorType);
    }

    /// False when there was nothing to leave.
    public static bool Leave()
    {
        if (!IsTalking || isLeft)
            return false;
        return isLeft = true;
    }

    public static async Task Load() => book ??= await LoaderManager.LoadAssetAsync<TalkBook>(Book);

    public static async Task Begin(MonsterController npc, string talk)
    {
        if (IsTalking || PlayerManager.Controller.Alive() is not { } player)
            return;
        IsTalking = true;
        isLeft = false;
        EventManager.SendEvent(OfferEvents.TalkChanged);
        InputManager.EnterMode<DialogueInputMode>();
        CameraManager.SwitchCameraMode(CameraMode.Dialogue);
        CameraManager.SwitchTarget(npc.Transform, true, false);
        try
        {
            for (string? next = SmallTalk.Choose(book!, talk, npc.NetId); next != null && book!.Talks.TryGetValue(next, out var part); next = await Ask(player, npc, part))
                foreach (var line in part.Lines)
                    if (!await Say(player, npc, line))
                        return;
        }
        finally
        {
            IsTalking = false;
            EventManager.SendEvent(OfferEvents.TalkChanged);
            InputManager.ExitMode<DialogueInputMode>();
            if (CameraManager.CurrentMode == CameraMode.Dialogue && player.Alive() != null)
            {
                CameraManager.SwitchCameraMode(CameraMode.ThirdPerson);
                CameraManager.SwitchTarget(player.Transform, true, false);
            }
        }
    }

    /// <summary>Says no to a gift, in the words of this temper.</summary>
    internal static void Refuse(MonsterController npc)
    {
        const float seconds = 3;
        if (npc.NpcCreatorCfg is not { } row || book?.Talks.GetValueOrDefault(tempers.ElementAtOrDefault(row.behaviorType) + "Refuse") is not { } words)
            return;
        npc.Face.Alive()?.Speak(seconds);
        AudioManager.Play3DAudioAt("Voice_Normal", npc.Object);
        MuiUtil.ShowNewSubtitles(new SubtitlesInfo(2, $"<color=#FFB224>{row.name}</color>  {Phrase.Of(words.Lines[0])}", seconds));
    }

    /// False when nobody listens any more.
    static async Task<bool> Say(PlayerController player, MonsterController npc, string line)
    {
        var text = Phrase.Of(line);
        var left = LineTime + text.Sum(static letter => letter > 0x2E80 ? SignTime : LetterTime);
        var isSkipped = false;
        var keys = new EventListener();
        keys.ListenInput(InputEventId.SkipDialogue, () => isSkipped = true);
        EventManager.SendEvent(CameraEvents.SwitchCameraView);
        var voice = new Speech("Voice_Talk", npc.NpcCreatorCfg?.name ?? "", left, npc.Object);
        npc.Face.Alive()?.Speak(left);
        var subtitle = MuiUtil.ShowNewSubtitles(new SubtitlesInfo(2, $"<color=#FFB224>{npc.NpcCreatorCfg?.name}</color>  {text}", 0));
        try
        {
            for (; left > 0 && !isSkipped; left -= Time.Delta)
            {
                if (!IsListening(player, npc))
                    return false;
                await Frame.Next();
            }
            return IsListening(player, npc);
        }
        finally
        {
            keys.StopListening();
            voice.Stop();
            npc.Face.Alive()?.Speak(0);
            MuiUtil.RemoveSubtitles(subtitle);
        }
    }

    /// The name of the talk that answers; null when he has no question.
    static async Task<string?> Ask(PlayerController player, MonsterController npc, Talk part)
    {
        if (part.Choices.Count == 0)
            return null;
        string? answer = null;
        var tips = new List<int>();
        foreach (var (question, next) in part.Choices)
            tips.Add(MuiUtil.AddInteractTip(Phrase.Of(question), Sign, () => answer = next, kind: OfferKind.Answer));
        while (answer == null && IsListening(player, npc))
            await Frame.Next();
        foreach (var tip in tips)
            MuiUtil.ClearClientInteractTip(tip);
        return answer;
    }

    static bool IsListening(PlayerController player, MonsterController npc) => !isLeft && player.Alive()?.FsmComp.CurrentState is MoveState
        && npc.Alive() is { IsDead: false } && player.InputComp.MovementXy.Length() < 0.3f
        && Vector3.Distance(player.Transform.Position, npc.Transform.Position) < Earshot;
}
