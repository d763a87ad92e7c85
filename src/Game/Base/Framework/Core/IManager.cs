namespace Veyra.Base.Framework;

/// <summary>A long-lived service of the game, driven by <see cref="ManagerCenter"/>.</summary>
public interface IManager
{
    int Priority { get; }

    Task Init();

    void Shutdown();

    void Tick(float deltaTime);

    void LateTick();

    void FixedTick();

    void LateFixedTick();

    void DrawGizmos();

    void DrawScene();

    void ApplicationFocus(bool focus);

    void ApplicationPause(bool pause);
}
