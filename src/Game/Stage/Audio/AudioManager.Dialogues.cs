namespace Veyra.Stage.Audio;

/// In each group of people one speaks at a time; the others wait for their turn.
public sealed partial class AudioManager
{
    static readonly Dictionary<int, Queue<DialogueRequest>> waitingLines = [];
    static readonly Dictionary<int, DialogueRequest> spokenLines = [];

    public static void EnqueueDialogue(DialogueRequest request)
    {
        if (!waitingLines.TryGetValue(request.Group, out var lines))
            waitingLines[request.Group] = lines = new();
        lines.Enqueue(request);
        PlayNextDialogue(request.Group);
    }

    /// A line of this group has ended, whoever said it.
    public static void OnDialogueComplete(int group)
    {
        spokenLines.Remove(group);
        PlayNextDialogue(group);
    }

    /// Unless somebody of the group speaks, or the next one still says something else. Who is gone, or whose line is too old, is passed over.
    static void PlayNextDialogue(int group)
    {
        if (spokenLines.TryGetValue(group, out var spoken) && spoken.Source.CanSpeak || !waitingLines.TryGetValue(group, out var lines))
            return;
        spokenLines.Remove(group);
        while (lines.TryPeek(out var next))
        {
            var isDue = next.Source.CanSpeak && !next.IsExpired();
            if (isDue && next.Source.IsSpeaking)
                return;
            lines.Dequeue();
            if (!isDue)
                continue;
            spokenLines[group] = next;
            next.Play();
            return;
        }
    }
}
