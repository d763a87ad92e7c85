namespace Core;

/// A component joins a tick of its owner by having one of these.
public interface IUpdate
{
    void OnUpdate(float dt);
}

public interface ILateUpdate
{
    void OnLateUpdate();
}

public interface IFixedUpdate
{
    void OnFixedUpdate();
}

public interface ILateFixedUpdate
{
    void OnLateFixedUpdate();
}

/// In every frame near the player, in every second or third frame further away.
public interface IUpdateByRate
{
    void OnUpdateByRate(float dt);
}

public interface IFixedUpdateByRate
{
    void OnFixedUpdateByRate();
}
