namespace Veyra.Play.Activities;

/// <summary>
/// Conversations between the player and a character: first the lines, then questions to choose from. The player ends a conversation by
/// walking away or with Escape.
/// </summary>
public static class DialogueManager
{
    const string Book = "Talks/Talks.asset", Sign = "UI/Signs/chat.sign";

    /// <summary>Minimum duration of a line in seconds.</summary>
    const float LineTime = 1.3f;

    /// <summary>Seconds by which each letter extends the duration of a line.</summary>
    const float LetterTime = 0.055f;

    /// <summary>
    /// Seconds by which each Chinese character extends the duration of a line. It contains as much text as three letters.
    /// </summary>
    const float SignTime = 0.17f;

    /// <summary>Distance in metres between player and NPC beyond which the conversation ends.</summary>
    const float Earshot = 3.5f;

    static readonly string[] tempers = ["Shy", "Calm", "Grumpy", "Tough", "Proud"];

    static TalkBook? book;

    static bool isLeft;

    public static bool IsTalking { get; private set; }

    /// <summary>Returns the name of the character's talk, or null if there is none.</summary>
    public static string? TalkOf(MonsterController npc)
    {
        if (book == null || npc.NpcCreatorCfg is not { } row)
            return null;
        return book.Talks.ContainsKey(row.name) ? row.name : tempers.ElementAtOrDefault(row.behaviorType);
    }

    /// <summary>Ends the conversation. Returns false if there is none.</summary>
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
            string? next = SmallTalk.Choose(book!, talk, npc.NetId);
            for (; next != null && book!.Talks.TryGetValue(next, out var part); next = await Ask(player, npc, part))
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

    /// <summary>Shows how the character refuses a gift, depending on its temperament.</summary>
    internal static void Refuse(MonsterController npc)
    {
        const float seconds = 3;
        if (npc.NpcCreatorCfg is not { } row
            || book?.Talks.GetValueOrDefault(tempers.ElementAtOrDefault(row.behaviorType) + "Refuse") is not { } words)
            return;
        npc.Face.Alive()?.Speak(seconds);
        AudioManager.Play3DAudioAt("Voice_Normal", npc.Object);
        MuiUtil.ShowNewSubtitles(new SubtitlesInfo(2, SubtitlesInfo.Say(row.name, Phrase.Of(words.Lines[0])), seconds));
    }

    /// <summary>Shows a line. Returns false if the player has ended the conversation.</summary>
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
        var subtitle = MuiUtil.ShowNewSubtitles(new SubtitlesInfo(2, SubtitlesInfo.Say(npc.NpcCreatorCfg?.name, text), 0));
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

    /// <summary>Lets the player choose a question and returns the name of the talk that answers it, or null if none was chosen.</summary>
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
