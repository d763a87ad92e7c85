namespace Veyra.World.Player;

/// <summary>Two players who stand in the same place, since both arrived there or one was put there, move apart.</summary>
static class ElbowRoom
{
    /// <summary>Metres between the middles of two who stand side by side, metres of a step in height, and metres a second.</summary>
    const float Apart = 0.6f, Step = 1, Pace = 0.5f;

    /// <summary>Returns how fast the player makes room, which is zero where nobody else stands. The other one's game does the same.</summary>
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
