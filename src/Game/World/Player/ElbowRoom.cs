namespace Veyra.World.Player;

/// <summary>Moves two players apart who stand in the same place, for example after a teleport.</summary>
static class ElbowRoom
{
    /// <summary>Minimum distance in metres between the centres of two players.</summary>
    const float Apart = 0.6f;

    /// <summary>Height difference in metres above which two players don't disturb each other.</summary>
    const float Step = 1;

    /// <summary>Speed of moving apart in metres per second.</summary>
    const float Pace = 0.5f;

    /// <summary>
    /// Returns the velocity with which the player moves away; zero if nobody is too close. The other player's client does the same.
    /// </summary>
    internal static Vector3 Make(PlayerController player)
    {
        foreach (var ped in PedManager.PedList.Values)
        {
            if (ped.Alive() == null || ped.Collider is not { IsTrigger: false } || ped.FsmComp.CurrentState is not PedMoveState)
                continue;
            var way = player.Transform.Position - ped.Transform.Position;
            if (MathF.Abs(way.Y) > Step)
                continue;
            way.Y = 0;
            var distance = way.Length();
            if (distance < Apart)
                return distance > 0.01f ? way * (Pace / distance) : Vector3.UnitX * (player.NetId < ped.NetId ? -Pace : Pace);
        }
        return default;
    }
}
