namespace Veyra.World.Npcs;

/// <summary>Base of short reactions that may move the NPC. Their end is reported to the server if this client triggered them.</summary>
public abstract class HumanReflexSubState : HumanSubState
{
    Vector3 way;
    float seconds, passed;

    /// <summary>Moves the NPC by this vector within the given seconds, fast at first.</summary>
    protected void Carry(Vector3 way, float seconds) => (this.way, this.seconds, passed) = (way with { Y = 0 }, seconds, 0);

    public override void OnUpdate(float deltaTime)
    {
        if (passed < seconds)
        {
            Owner.TransformComp.Push(way * (2 / seconds * (1 - passed / seconds)));
            passed += deltaTime;
        }
        base.OnUpdate(deltaTime);
    }

    public override void OnExit()
    {
        seconds = 0;
        Owner.TransformComp.Heading = null;
        Owner.SyncStateComp.EndReflex();
    }

    /// <summary>Returns the horizontal direction from this position to the NPC.</summary>
    protected Vector3 AwayFrom(Vector3 place)
    {
        var away = (Owner.Transform.Position - place) with { Y = 0 };
        return away.LengthSquared() < 1e-6f ? -Owner.Transform.Forward : Vector3.Normalize(away);
    }

    protected void Face(Vector3 direction) => Owner.TransformComp.Heading = MonsterTransformComp.YawOf(direction);
}
