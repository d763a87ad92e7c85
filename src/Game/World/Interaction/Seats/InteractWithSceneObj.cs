using Veyra.Config;

namespace Veyra.World.Interaction.Seats;

/// <summary>
/// Lets a character sit down, move sideways and get up. Each step needs the server's permission and waits for the previous one.
/// </summary>
public abstract class InteractWithSceneObj(ISeated owner, int places, int place,
    ConfigEnum.ActionType toLeft, ConfigEnum.ActionType toRight)
{
    bool isAsking;

    /// <summary>Index of the current place, counted from the character's right.</summary>
    public int Place { get; private set; } = place;

    /// <summary>True while the character sits still.</summary>
    public bool IsSitting { get; private set; }

    public void Begin()
    {
        owner.Ask(ConfigEnum.ActionType.SitEnter, Place).Forget();
        owner.Play(ConfigEnum.ActionType.SitEnter, Sit);
    }

    /// <summary>Moves to the next place on the left or right side of the screen.</summary>
    public Task PressToMove(bool left)
    {
        var isPersonsLeft = left != owner.IsSeenFromFront;
        var next = Place + (isPersonsLeft ? 1 : -1);
        return next >= 0 && next < places ? Do(isPersonsLeft ? toLeft : toRight, next, Sit) : Task.CompletedTask;
    }

    public Task PressToLeave() => Do(ConfigEnum.ActionType.SitExit, Place, owner.Leave);

    void Sit()
    {
        IsSitting = true;
        owner.Ask(ConfigEnum.ActionType.SitIdle, Place).Forget();
        owner.Play(ConfigEnum.ActionType.SitIdle, static () => { });
    }

    async Task Do(ConfigEnum.ActionType action, int next, Action atEnd)
    {
        if (!IsSitting || isAsking)
            return;
        isAsking = true;
        var isGranted = await owner.Ask(action, next);
        isAsking = false;
        if (!isGranted)
            return;
        (IsSitting, Place) = (false, next);
        owner.Play(action, atEnd);
    }
}

/// <summary>On a chair the character turns right, ahead or left.</summary>
public sealed class InteractWithChairState(ISeated owner)
    : InteractWithSceneObj(owner, 3, 1, ConfigEnum.ActionType.SitTurnFromRight, ConfigEnum.ActionType.SitTurnFromLeft);

/// <summary>On a sofa the character moves from one place to the next.</summary>
public sealed class InteractWithSofaState(ISeated owner, int places, int place)
    : InteractWithSceneObj(owner, places, place, ConfigEnum.ActionType.SitShuffleFromRight, ConfigEnum.ActionType.SitShuffleFromLeft);
