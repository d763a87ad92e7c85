using Veyra.Config;

namespace Veyra.Play.Matches;

/// What the pilot says on the radio, whenever something new begins in a loot run.
static class RunTalk
{
    /// A row of the table Contact.
    const int Pilot = 1;

    internal static async Task Say(ConfigEnum.DungeonPhase phase)
    {
        var game = SceneManager.DungeonId;
        if (!ConfigBuilder.dungeonDialogue.TryGetValue(game, out var phases) || !phases.TryGetValue(phase, out var row)
            || !ConfigLoader.DialogueMap.TryGetValue(row.dialogueId, out var talk))
            return;
        for (var i = talk.sentenceHead; i <= talk.sentenceTail && SceneManager.DungeonId == game && ConfigLoader.SentenceMap.TryGetValue(i, out var sentence); i++)
        {
            PhoneManager.Say(Pilot, sentence.text, sentence.interval / 1000f);
            await Frame.Delay(sentence.interval / 1000f);
        }
    }
}
