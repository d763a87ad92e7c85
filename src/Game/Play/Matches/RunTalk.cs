using Veyra.Config;

namespace Veyra.Play.Matches;

/// <summary>Plays the pilot's radio messages for each phase of a loot run.</summary>
static class RunTalk
{
    /// <summary>Id of the pilot in the table Contact.</summary>
    const int Pilot = 1;

    internal static async Task Say(ConfigEnum.DungeonPhase phase)
    {
        var game = SceneManager.DungeonId;
        if (!ConfigBuilder.dungeonDialogue.TryGetValue(game, out var phases) || !phases.TryGetValue(phase, out var row)
            || !ConfigLoader.DialogueMap.TryGetValue(row.dialogueId, out var talk))
            return;
        for (var i = talk.sentenceHead; i <= talk.sentenceTail && SceneManager.DungeonId == game
            && ConfigLoader.SentenceMap.TryGetValue(i, out var sentence); i++)
        {
            PhoneManager.Say(Pilot, sentence.text, sentence.interval / 1000f);
            await Frame.Delay(sentence.interval / 1000f);
        }
    }
}
