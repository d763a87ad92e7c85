namespace Veyra.Stage.Audio;

/// <summary>Queues the lines of characters. Within a group, only one character speaks at a time.</summary>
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

    /// <summary>Continues with the next line of a group. Called when any line of the group has ended.</summary>
    public static void OnDialogueComplete(int group)
    {
        spokenLines.Remove(group);
        PlayNextDialogue(group);
    }

    /// <summary>
    /// Starts the next line of a group, unless a character of the group is speaking. Lines that have expired or whose speaker is gone are
    /// skipped.
    /// </summary>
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
