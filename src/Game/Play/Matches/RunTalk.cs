using Veyra.Config;

namespace Veyra.Play.Matches;

/// <summary>Plays the pilot's radio messages for each phase of a loot run.</summary>
static class RunTalk
{
    /// <summary>Id of the pilot in the table Contact.</summary>
    const int Pilot = 1;

    internal static Task Say(ConfigEnum.DungeonPhase phase) =>
        ConfigBuilder.dungeonDialogue.TryGetValue(SceneManager.DungeonId, out var phases) && phases.TryGetValue(phase, out var row)
            ? Play(row.dialogueId) : Task.CompletedTask;

    /// <summary>Plays a dialogue of the table Dialogue, until the player changes the scene.</summary>
    internal static async Task Play(int dialogue)
    {
        var game = SceneManager.DungeonId;
        if (!ConfigLoader.DialogueMap.TryGetValue(dialogue, out var talk))
            return;
        for (var i = talk.sentenceHead; i <= talk.sentenceTail && SceneManager.DungeonId == game
            && ConfigLoader.SentenceMap.TryGetValue(i, out var sentence); i++)
        {
            PhoneManager.Say(Pilot, sentence.text, sentence.interval / 1000f);
            await Frame.Delay(sentence.interval / 1000f);
        }
    }
}
