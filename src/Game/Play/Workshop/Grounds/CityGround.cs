using Veyra.Protocol;

namespace Veyra.Play.Workshop.Grounds;

/// <summary>A test ground with the streamed city, without people or traffic.</summary>
sealed class CityGround : TestGround
{
    const int City = 1;

    static readonly Vector3 corner = new(-165, 2, -220);

    internal override string Words => IsReady ? "The city streams around the camera" : "The city is loading";

    internal override bool HasOwnLand => true;

    internal override (Vector3 Center, float Distance) FirstView => (corner, 60);

    /// <summary>Loads the city. Completes when everything visible from the position is loaded.</summary>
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

    /// <summary>If the ground is closed while the city is loading, the city stays until another one is opened.</summary>
    protected override void OnDestroy()
    {
        SceneManager.Leave();
        new StreamingSettings().Apply();
    }
}
