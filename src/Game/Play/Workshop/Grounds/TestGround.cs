using CitySim.Core;
using CitySim.Roads.Records;
using Engine.Entities;

namespace Veyra.Play.Workshop.Grounds;

/// A place to try things out. It goes with its object.
abstract class TestGround : Behaviour
{
    internal object Settings { get; set; } = null!;

    /// What there is to know and to press.
    internal abstract string Words { get; }

    /// The field's own ground is in its way.
    internal virtual bool HasOwnLand => false;

    /// Somebody stands in it and looks around himself.
    internal virtual bool HasOwnView => false;

    internal virtual (Vector3 Center, float Distance) FirstView => (default, 60);

    /// Where the eye goes with what moves there.
    internal virtual Vector3? Followed => null;

    internal bool IsReady { get; private set; }

    protected abstract Task Begin();

    protected abstract void Run();

    protected override void Start() => Open().Forget();

    protected override void Update()
    {
        if (IsReady)
            Run();
    }

    /// A world of the simulation with nobody in it.
    protected async Task<EntityWorld?> OpenWorld()
    {
        await Object.GetOrAdd<SceneService>().Show(new RoadNetwork());
        return IsDestroyed ? null : DefaultWorldUtils.DefaultWorld;
    }

    async Task Open()
    {
        await Begin();
        IsReady = !IsDestroyed;
    }
}
