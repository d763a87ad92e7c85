using CitySim.Core;
using CitySim.Roads.Records;
using Engine.Entities;

namespace Veyra.Play.Workshop.Grounds;

/// <summary>Base class of test grounds. It is removed together with its object.</summary>
abstract class TestGround : Behaviour
{
    internal object Settings { get; set; } = null!;

    /// <summary>Text with information and key hints.</summary>
    internal abstract string Words { get; }

    /// <summary>Whether the ground replaces the editor's field.</summary>
    internal virtual bool HasOwnLand => false;

    /// <summary>Whether the ground controls the camera itself.</summary>
    internal virtual bool HasOwnView => false;

    internal virtual (Vector3 Center, float Distance) FirstView => (default, 60);

    /// <summary>Position that the camera follows, or null.</summary>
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

    /// <summary>Creates an empty simulation world. Returns null if the ground was closed in the meantime.</summary>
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
