namespace Veyra.Base.Framework;

/// A long-lived service of the game, driven by the ManagerCenter.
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
