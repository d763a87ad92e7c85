namespace Veyra.Play.Tips;

/// <summary>One of the hints for new players. It starts again after an interruption by a dialogue or a fight.</summary>
public interface INoviceTipEvent
{
    void OnStart(NoviceProgress progress);

    /// <summary>Updates the hint. Returns true when the player has done what it explains.</summary>
    bool Update(float deltaTime);

    /// <summary>True if the player has just opened a screen to which the hint points. Checked while hints are held back, too.</summary>
    bool IsFollowed => false;

    /// <summary>Returns the next hint; null after the last.</summary>
    INoviceTipEvent? OnEnd(NoviceProgress progress);
}
