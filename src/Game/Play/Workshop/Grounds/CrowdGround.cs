using CitySim.Workshop.Grounds;
using Engine.Input;

namespace Veyra.Play.Workshop.Grounds;

/// <summary>A test ground with a crowd of adjustable size on a square.</summary>
sealed class CrowdGround : TestGround
{
    /// <summary>Number of people that are added or removed by each key press.</summary>
    const int Step = 100;

    CrowdSquare? square;

    internal override string Words => $"{square?.Count ?? 0} people   Page up, Page down: {Step} more or fewer";

    internal override (Vector3 Center, float Distance) FirstView => Own.IsFarAway
        ? (new Vector3(0, 0, 20), 110) : (new Vector3(0, 0, 5), 16);

    CrowdSquareSettings Own => (CrowdSquareSettings)Settings;

    protected override async Task Begin()
    {
        if (await OpenWorld() is not { } world)
            return;
        square = new CrowdSquare(world, Own);
        square.Resize(Own.SpawnCount);
    }

    protected override void Run()
    {
        if (Devices.IsPressed(Key.PageUp) || Devices.IsPressed(Key.PageDown))
            square?.Resize(Math.Max(square.Count + (Devices.IsPressed(Key.PageUp) ? Step : -Step), 0));
        square?.Update();
    }
}
