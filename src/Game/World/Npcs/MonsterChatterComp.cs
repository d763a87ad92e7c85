using Engine.Drawing;
using Veyra.Config;

namespace Veyra.World.Npcs;

/// <summary>Lets an NPC say a line from time to time while it stands idle or walks its patrol.</summary>
public sealed class MonsterChatterComp : Comp, IUpdate
{
    /// <summary>Distance to the camera in metres within which lines are played.</summary>
    const float Earshot = 25;

    /// <summary>Seconds that a line lasts.</summary>
    const float LineLength = 1.5f;

    /// <summary>Shortest pause between two lines, in seconds.</summary>
    const int ShortestPause = 5;

    /// <summary>Longest pause between two lines, in seconds.</summary>
    const int LongestPause = 14;

    /// <summary>Value of the column "state" for lines that are only said while standing.</summary>
    const int Standing = 0;

    /// <summary>Value of the column "state" for lines that are only said while walking.</summary>
    const int Walking = 1;

    /// <summary>Time at which the current line ends. Only one NPC speaks at a time.</summary>
    static double quietFrom;

    MonsterController owner = null!;
    NPCFreeDlg? line;
    double next;

    public void OnUpdate(float deltaTime)
    {
        if (line == null || Time.Now < next)
            return;
        next = Time.Now + ShortestPause + Rand.EvaluateInt(LongestPause - ShortestPause + 1);
        if (Time.Now < quietFrom || !SuitsNow(line.state) || !owner.DialogueComp.CanSpeak || owner.DialogueComp.IsSpeaking
            || Camera.Main is not { } ear || Vector3.DistanceSquared(ear.Transform.Position, owner.Transform.Position) > Earshot * Earshot)
            return;
        quietFrom = Time.Now + LineLength;
        owner.Face.Alive()?.Speak(LineLength);
        AudioManager.Play3DAudioAt(line.auidoName, owner.Object);
    }

    protected override void OnAdd(ICompOwner owner)
    {
        this.owner = (MonsterController)owner;
        line = ConfigLoader.NPCFreeDlgMap.GetValueOrDefault(this.owner.NpcCreatorCfg?.tag ?? 0);
        next = Time.Now + Rand.EvaluateInt(LongestPause);
    }

    protected override void OnClear() => line = null;

    bool SuitsNow(int state) =>
        owner.SyncStateComp.IsAtRest && state != Walking || owner.SyncStateComp.IsOnRound && state != Standing;
}
