namespace Veyra.World.Vehicles;

/// A driver's manners towards who stands in his way. He waits a while, then looks for a way round, and after that he is patient again.
sealed class GiveWay
{
    /// Seconds: until he loses patience, for which he drives round, and that he leaves people on foot to get away.
    const float Patience = 5, Passing = 5, Courtesy = 1.5f;

    float since, clear;
    bool wasSomebody;

    internal GiveWayActionStates State { get; private set; }

    /// Once in each physics step.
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
