namespace Veyra.Play.Offers;

/// <summary>Offers to invite the player ahead to the team, or to join his team.</summary>
sealed class PedOffers
{
    /// <summary>Greatest distance in metres to the other player.</summary>
    const float Reach = 2.2f;

    /// <summary>Cosine of the greatest angle between the player's direction and the other player.</summary>
    const float Ahead = 0.6f;

    PedController? offered;
    ulong team;
    int tip = -1;

    internal void Update()
    {
        var found = Find();
        var its = TeamOf(found);
        if (found == offered && its == team)
            return;
        End();
        (offered, team) = (found, its);
        if (found?.Data?.BaseInfo is { } person)
            tip = Offer(found, person.Id, its, person.Name);
    }

    internal void End()
    {
        if (tip > 0)
            MuiUtil.ClearClientInteractTip(tip);
        (offered, team, tip) = (null, 0, -1);
    }

    static int Offer(PedController ped, ulong account, ulong team, string name) =>
        MuiUtil.AddInteractTip($"{Phrase.Of(team == 0 ? "邀请组队" : "申请入队")}: {name}", "UI/Signs/people.sign",
            () => TeamManager.AskToJoin(account, team, name), () => Away(ped), () => Head(ped), OfferKind.Person);

    static ulong TeamOf(PedController? ped) => ped?.Data?.TeamInfo is { IsInTeam: true, TeamInfo: { } team } ? team.TeamId : 0;

    /// <summary>Returns the nearest player ahead who can be asked. Null during a match or a job, which the team plays together.</summary>
    static PedController? Find()
    {
        if (PlayerManager.Controller.Alive() is not { FsmComp.CurrentState: MoveState } player || TouchGoldManager.IsInRun
            || WorldMissionManager.IsInWorldMission)
            return null;
        PedController? found = null;
        var nearest = Reach;
        foreach (var (_, ped) in PedManager.PedList)
        {
            if (ped.Alive() == null || ped.Data?.BaseInfo is not { } person || ped.Data.BaseStatus is { IsDead: true }
                || TeamManager.IsInMyTeam(person.Id) || (TeamOf(ped) == 0 ? TeamManager.IsTeamFull : TeamManager.IsInTeam))
                continue;
            var way = ped.Transform.Position - player.Transform.Position;
            var length = way.Length();
            if (length < nearest && Vector3.Dot(way, player.Transform.Forward) > length * Ahead)
                (found, nearest) = (ped, length);
        }
        return found;
    }

    static float Away(PedController ped) => PlayerManager.PlayerTransform is { } player && ped.Alive() != null
        ? Vector3.Distance(player.Position, ped.Transform.Position) : Reach;

    static Vector3? Head(PedController ped) => ped.Alive() != null ? ped.Transform.Position + Vector3.UnitY * 1.4f : null;
}
