namespace Veyra.World.Vehicles;

/// <summary>Decides how an NPC driver reacts to obstacles: the driver waits, and drives around them after a while.</summary>
sealed class GiveWay
{
    /// <summary>Seconds for which the driver waits.</summary>
    const float Patience = 5;

    /// <summary>Seconds for which the driver drives around an obstacle.</summary>
    const float Passing = 5;

    /// <summary>Seconds that the driver gives people to walk away.</summary>
    const float Courtesy = 1.5f;

    float since, clear;
    bool wasSomebody;

    internal GiveWayActionStates State { get; private set; }

    /// <summary>Updates the state. Called each time the driver decides.</summary>
    internal void Look(bool isBlocked, bool isSomebody, float seconds)
    {
        since += seconds;
        clear = isBlocked ? 0 : clear + seconds;
        switch (State)
        {
            case GiveWayActionStates.NormalDriving when isBlocked:
                wasSomebody = isSomebody;
                Begin(GiveWayActionStates.GiveWayToOther);
                break;
            case GiveWayActionStates.GiveWayToOther when clear > (wasSomebody ? Courtesy : 0):
                Begin(GiveWayActionStates.NormalDriving);
                break;
            case GiveWayActionStates.GiveWayToOther when since > Patience:
                Begin(GiveWayActionStates.OverTakeOther);
                break;
            case GiveWayActionStates.OverTakeOther when since > Passing:
                Begin(GiveWayActionStates.NormalDriving);
                break;
        }
    }

    void Begin(GiveWayActionStates state) => (State, since) = (state, 0);
}
