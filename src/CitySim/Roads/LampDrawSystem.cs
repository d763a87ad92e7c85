namespace CitySim.Roads;

/// Shows what the traffic lights show.
[UpdateIn<PresentationGroup>, Manual]
public sealed class LampDrawSystem : GameSystem
{
    public DrawnLamps? Drawn { get; set; }

    protected override void OnUpdate() => Drawn?.Draw();

    protected override void OnDestroy() => Drawn?.Root.Alive()?.DestroyNow();
}
