namespace Veyra.World.Npcs;

/// Something that happens to him and moves him a little: it is seen at once, and when it is over the server hears of it.
public abstract class HumanReflexSubState : HumanSubState
{
    Vector3 way;
    float seconds, passed;

    /// Goes so far in this time, quickly at first.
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

    /// From there to him.
    protected Vector3 AwayFrom(Vector3 place)
    {
        var away = (Owner.Transform.Position - place) with { Y = 0 };
        return away.LengthSquared() < 1e-6f ? -Owner.Transform.Forward : Vector3.Normalize(away);
    }

    protected void Face(Vector3 direction) => Owner.TransformComp.Heading = MonsterTransformComp.YawOf(direction);
}
