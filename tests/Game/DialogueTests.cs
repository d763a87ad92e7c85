/*
 * Tests the dialogue queues of AudioManager with speakers that only note their names in a shared
 * list, so the list shows who spoke and in which order.
 */
using Veyra.Config;

namespace GameTests;

public class DialogueTests
{
    [Fact]
    public void One_person_of_a_group_speaks_at_a_time_and_late_lines_are_skipped()
    {
        var clock = new ManualClock();
        var loop = new GameLoop(clock);
        var said = new List<string>();
        Speaker first = new("first", said), gone = new("gone", said), late = new("late", said),
        last = new("last", said), other = new("other", said);
        Ask(first, 3);
        Ask(gone, 3);
        Ask(late, 3, patience: 2000);
        Ask(last, 3);
        Ask(other, 4);
        Assert.Equal(["first", "other"], said);
        // Once the first line ends, two waiting speakers must be passed over: gone can't speak any
        // more, and late has waited 4 s with a patience of 2000. With a patience of 0, last still
        // gets his turn.
        gone.CanSpeak = false;
        for (var i = 0; i < 20; i++)
        {
            clock.Advance(0.2);
            loop.Step();
        }
        AudioManager.OnDialogueComplete(3);
        Assert.Equal(["first", "other", "last"], said);
        // The speaker dies in the middle of his line.
        last.CanSpeak = false;
        // No completion is reported for the dead speaker, yet the group must not stay blocked: the
        // new line plays at once.
        Ask(first, 3);
        Assert.Equal(["first", "other", "last", "first"], said);
        // The speaker is already saying something that isn't from the queue, so the queue's next line has to wait.
        other.IsSpeaking = true;
        AudioManager.OnDialogueComplete(4);
        Ask(other, 4);
        Assert.Equal(4, said.Count);
        other.IsSpeaking = false;
        AudioManager.OnDialogueComplete(4);
        Assert.Equal("other", said[^1]);
        Assert.Equal(5, said.Count);

        static void Ask(Speaker speaker, int group, int patience = 0) =>
            AudioManager.EnqueueDialogue(new DialogueRequest(speaker, new NPCdialogue { nPCGroup = group, timeliness = patience }));
    }

    sealed class Speaker(string name, List<string> said) : IDialogueSpeaker
    {
        public bool CanSpeak { get; set; } = true;

        public bool IsSpeaking { get; set; }

        /// <summary>
        /// Doesn't set IsSpeaking; the test does that itself to imitate speech from outside the
        /// queue.
        /// </summary>
        public void PlayDialogue(NPCdialogue dialogue, string voiceType) => said.Add(name);
    }
}
