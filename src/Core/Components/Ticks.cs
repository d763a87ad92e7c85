namespace Core;

/// <summary>Components that implement this interface are updated once per frame.</summary>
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

/// <summary>
/// Components that implement this interface are updated in every frame near the player, and in every second or third frame farther away.
/// </summary>
public interface IUpdateByRate
{
    void OnUpdateByRate(float dt);
}

public interface IFixedUpdateByRate
{
    void OnFixedUpdateByRate();
}
