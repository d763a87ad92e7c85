namespace CitySim.Gameplay;

/// <summary>Name of the scene that a trigger loads.</summary>
public struct LoadSceneDataComponent(string sceneName) : IComponent
{
    public string SceneName = sceneName;
}
