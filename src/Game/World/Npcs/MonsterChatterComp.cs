using Engine.Drawing;
using Veyra.Config;

namespace Veyra.World.Npcs;

/// <summary>Lets a neighbour who stands about or walks a round say a line from time to time.</summary>
public sealed class MonsterChatterComp : Comp, IUpdate
{
    /// <summary>Metres up to which somebody's line is heard.</summary>
    const float Earshot = 25;

    /// <summary>Seconds that a line takes.</summary>
    const float LineLength = 1.5f;

    /// <summary>Seconds between two lines, from a whole number to another.</summary>
    const int ShortestPause = 5, LongestPause = 14;

    /// <summary>Values of the column "state": the line is said only while standing or only while walking; with any other value always.</summary>
    const int Standing = 0, Walking = 1;

    /// <summary>Time at which the line that is heard just now ends: one neighbour speaks at a time.</summary>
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
