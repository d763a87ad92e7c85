namespace Veyra.Play.Tips;

/// One of the first hints. It begins anew after a talk or a fight.
public interface INoviceTipEvent
{
    void OnStart(NoviceProgress progress);

    /// True when the player has done it.
    bool Update(float deltaTime);

    /// Gives the hint that follows.
    INoviceTipEvent? OnEnd(NoviceProgress progress);
}
