namespace CitySim.Gameplay;

/// Where a trigger leads that loads a scene.
public struct LoadSceneDataComponent(string sceneName) : IComponent
{
    public string SceneName = sceneName;
}
