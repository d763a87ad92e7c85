using Veyra.Config;

namespace Veyra.World.Interaction.Seats;

/// Somebody sits down, moves to his left and right as far as the seat goes, and gets up: one after the other, each if the server lets him.
public abstract class InteractWithSceneObj(ISeated owner, int places, int place, ConfigEnum.ActionType toLeft, ConfigEnum.ActionType toRight)
{
    bool isAsking;

    /// Counted from his right.
    public int Place { get; private set; } = place;

    /// Nothing else is going on.
    public bool IsSitting { get; private set; }

    public void Begin()
    {
        owner.Ask(ConfigEnum.ActionType.SitEnter, Place).Forget();
        owner.Play(ConfigEnum.ActionType.SitEnter, Sit);
    }

    /// To a side of the screen.
    public Task PressToMove(bool left)
    {
        var isHisLeft = left != owner.IsSeenFromFront;
        var next = Place + (isHisLeft ? 1 : -1);
        return next >= 0 && next < places ? Do(isHisLeft ? toLeft : toRight, next, Sit) : Task.CompletedTask;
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

/// On a chair he looks to the right, ahead or to the left.
public sealed class InteractWithChairState(ISeated owner)
    : InteractWithSceneObj(owner, 3, 1, ConfigEnum.ActionType.SitTurnFromRight, ConfigEnum.ActionType.SitTurnFromLeft);

/// On a sofa he shuffles from one place to the next.
public sealed class InteractWithSofaState(ISeated owner, int places, int place)
    : InteractWithSceneObj(owner, places, place, ConfigEnum.ActionType.SitShuffleFromRight, ConfigEnum.ActionType.SitShuffleFromLeft);
