using Veyra.Protocol;

namespace Veyra.Play.Workshop.Grounds;

/// The streamed city without anybody in it, and without the rest of the game.
sealed class CityGround : TestGround
{
    const int City = 1;

    static readonly Vector3 corner = new(-165, 2, -220);

    internal override string Words => IsReady ? "The city streams around the camera" : "The city is loading";

    internal override bool HasOwnLand => true;

    internal override (Vector3 Center, float Distance) FirstView => (corner, 60);

    /// Returns when all of it that is to be seen from there is there.
    internal static async Task Open(Vector3 place)
    {
        Define.projectType = EProjectType.Bundle;
        await EventManager.CreateInstance();
        await LoaderManager.CreateInstance();
        ConfigCenter.Init();
        await SceneManager.CreateInstance();
        await CityManager.CreateInstance();
        await SceneManager.Arrive(City, place, SceneTypeEnumProto.City, waitAllLoaded: true);
    }

    protected override Task Begin()
    {
        ((StreamingSettings)Settings).Apply();
        return Open(corner);
    }

    protected override void Run() { }

    /// A city that was left while it loaded stays until the next one.
    protected override void OnDestroy()
    {
        SceneManager.Leave();
        new StreamingSettings().Apply();
    }
}
