using CitySim.Workshop.Grounds;

namespace Veyra.Play.Workshop.Grounds;

/// <summary>A test ground with rows of cars that repeatedly drive to a finishing line.</summary>
sealed class CarsGround : TestGround
{
    const float Finish = 250;

    CarRows? cars;

    internal override string Words => $"{cars?.Count ?? 0} cars";

    internal override (Vector3 Center, float Distance) FirstView => (default, 32);

    internal override Vector3? Followed => cars?.Middle;

    protected override async Task Begin()
    {
        if (await OpenWorld() is { } world)
            cars = new CarRows(world, (CarRowsSettings)Settings, Finish);
    }

    protected override void Run() => cars?.Update();
}
