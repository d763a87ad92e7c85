/*
 * Filters the voice-line table once, when the component is added to an NPC, and keeps the matching
 * lines by scenario. A scenario signal from the NPC's data then has to pass a chance test before a
 * random line is drawn, which is played, queued or dropped according to its priority. A timer ends
 * the line and reports its group to AudioManager.
 */
using static Veyra.Config.ConfigEnum;
using Veyra.Config;

namespace Veyra.World.Npcs;

/// <summary>
/// Plays the voice lines of an NPC. The server names the subject; the component picks a line that suits the NPC's sex, age and job.
/// </summary>
public sealed class MonsterDialogueComp : Comp, IDialogueSpeaker
{
    const string Normal = "Voice_Normal", Pain = "Voice_Pain";

    /// <summary>Sound event of the last line that any NPC said, so that it isn't repeated.</summary>
    static string lastPlayedDialogueEvent = "";

    readonly Dictionary<Scenario, List<NPCdialogue>> lines = [];
    MonsterController owner = null!;
    NPCdialogue? spoken;
    /// <summary>
    /// Timer of the current line, 0 while there is none; set and cleared together with the spoken
    /// line.
    /// </summary>
    ulong end;

    public bool CanSpeak => owner.Alive() is { IsDead: false };

    public bool IsSpeaking => end != 0;

    public void PlayDialogue(NPCdialogue dialogue, string voiceType)
    {
        spoken = dialogue;
        lastPlayedDialogueEvent = dialogue.nPCDailyVoiceAkEventName;
        // Otherwise the timer of an interrupted line would end the new one too early.
        TimeWheelManager.Global.Remove(end);
        end = TimeWheelManager.Global.After(dialogue.waitTime / 1000f, End);
        owner.Face.Alive()?.Speak(dialogue.waitTime / 1000f);
        AudioManager.Play3DAudioAt(voiceType == Pain ? Pain : dialogue.nPCDailyVoiceAkEventName, owner.Object);
    }

    /// <summary>Plays a cry of pain, without overlapping an earlier one.</summary>
    public void Cry()
    {
        if (CanSpeak)
            AudioManager.Play3DAudioAtNoOverlapping(Pain, owner.Object);
    }

    protected override void OnAdd(ICompOwner owner)
    {
        this.owner = (MonsterController)owner;
        if (!ConfigLoader.NpcTagMap.TryGetValue(this.owner.NpcCreatorCfg?.tag ?? 0, out var tag))
            return;
        AudioManager.SetVoice(tag.sex != 2, Speech.PitchOf(this.owner.NpcCreatorCfg!.name), this.owner.Object);
        foreach (var line in ConfigLoader.NPCdialogueMap.Values)
            if (Suits(line.sex, tag.sex) && Suits(line.voiceType, tag.voice)
                && Suits(line.age, tag.age) && Suits(line.occupation, tag.occupation))
                if (lines.TryGetValue(line.scenario, out var known))
                    known.Add(line);
                else
                    lines[line.scenario] = [line];
        this.owner.Data!.ServerAnimStateData!.Listen<int>(DataSignalType.MonsterAudioIdUpdate, OnScenario);

        // Zero on either side matches everything: a line with age 2 suits tags with age 2 or 0.
        static bool Suits(int one, int other) => one == other || one == 0 || other == 0;
    }

    protected override void OnClear()
    {
        if (owner.Data is { IsDisposed: false, ServerAnimStateData: { } told })
            told.UnListen<int>(DataSignalType.MonsterAudioIdUpdate, OnScenario);
        lines.Clear();
        if (IsSpeaking)
            End();
    }

    /// <summary>Ends the current line and lets the next speaker of its group start.</summary>
    void End()
    {
        TimeWheelManager.Global.Remove(end);
        // Cleared before AudioManager is told, so that a line started during that call keeps its
        // state.
        var group = spoken!.nPCGroup;
        (end, spoken) = (0, null);
        AudioManager.OnDialogueComplete(group);
    }

    void OnScenario(int scenario)
    {
        // With probability 0.5 and chatterLevel 1.2, the roll must be below 0.6. A probability of
        // 1 or more skips the roll and ignores chatterLevel.
        if (scenario == 0 || !CanSpeak || !ConfigLoader.ScenairoProbabilityMap.TryGetValue(scenario, out var row)
            || row.probability < 1 && Rand.EvaluateFloat() >= row.probability * (owner.NpcCreatorCfg?.chatterLevel ?? 0)
            || !lines.TryGetValue((Scenario)scenario, out var known))
            return;
        var line = known[Rand.EvaluateInt(known.Count)];
        // The limit ends the search when all lines of the scenario share one sound event; a repeat
        // is then accepted.
        for (var tries = 0; tries < 10 && known.Count > 1 && line.nPCDailyVoiceAkEventName == lastPlayedDialogueEvent; tries++)
            line = known[Rand.EvaluateInt(known.Count)];
        // A higher priority cuts the current line off, an equal one queues, and a lower one is
        // dropped.
        if (spoken == null || spoken.priority < line.priority)
            PlayDialogue(line, Normal);
        else if (spoken.priority == line.priority)
            AudioManager.EnqueueDialogue(new DialogueRequest(this, line));
    }
}
