/*
 * Keeps no record of who sits where: a seat is taken while its Thing.Use is set, and Things holds
 * the list of used things. Sit and MoveOnSeat reserve through Things.Occupy, GetUp and LeaveSeat
 * release through Things.Free. Things.Tick can also free a seat, for instance when the player dies
 * or is too far away, so each request looks up the current state again.
 */
using Veyra.Config;
using Veyra.Protocol;

namespace Veyra.Server.World;

/// <summary>Lets players sit down on chairs, benches and sofas, turn, move over and get up.</summary>
sealed class Seats : Feature
{
    /// <summary>Flag of things on which players can sit.</summary>
    const int Furniture = ConfigConst.GameplayFlag.ENTITY_FEATURE_INTERACTABLE_FURNITURE;

    public Seats(GameServer server) : base(server)
    {
        Answer(SceneCmd.OccupyFurnitureInteractPoint, Sit);
        Answer(SceneCmd.ReleaseFurnitureInteractPoint, GetUp);
        Answer(SceneCmd.StartInteract, MoveOnSeat);
        Answer(SceneCmd.StopInteract, LeaveSeat);
    }

    Things Things => Server.Features.Get<Things>();

    OccupyFurnitureInteractPointRes Sit(Citizen citizen, OccupyFurnitureInteractPointReq request)
    {
        var seat = Things.Near(citizen, request.EntityId);
        if (!seat.Has(Furniture))
            throw new RefusedException("This thing isn't a seat.");
        // This also refuses a player who already sits on this very seat.
        if (seat.Use != null)
            throw new RefusedException("The seat is taken.", Refusal.InUse);
        // Command 0 exempts the seat from the 60-second limit in Things.Tick.
        Things.Occupy(citizen, seat, 0);
        Server.Features.Get<Runs>().Hear(DeedKind.Touched, citizen, seat);
        return new OccupyFurnitureInteractPointRes { EntityId = seat.Entity, IsSuccess = true };
    }

    ReleaseFurnitureInteractPointRes GetUp(Citizen citizen, ReleaseFurnitureInteractPointReq request)
    {
        // A seat that is gone, free or used by somebody else is left alone, and the client still
        // gets its normal answer.
        if (citizen.Scene.Entities.Find<Thing>(request.EntityId) is { Use: var (who, _, _) } seat && who == citizen)
            Things.Free(seat);
        return new ReleaseFurnitureInteractPointRes();
    }

    /// <summary>Lets a seated player turn, get up, or move over to the next seat if it is free.</summary>
    NullRes MoveOnSeat(Citizen citizen, StartInterActReq request)
    {
        // The range check relies on the order of the enum's values from SitEnter to
        // SitTurnFromLeft.
        if ((ConfigEnum.ActionType)request.ActionType is < ConfigEnum.ActionType.SitEnter or > ConfigEnum.ActionType.SitTurnFromLeft)
            throw new RefusedException("This action isn't possible on a seat.");
        if (SeatOf(citizen) is not { } own)
            throw new RefusedException("The player isn't sitting.", Refusal.Gone);
        // With the player's own seat as target, only the shown action changes and the reservation
        // stays.
        if (request.TargetEntity != own.Entity)
        {
            var next = Things.Near(citizen, request.TargetEntity);
            if (!next.Has(Furniture) || Vector3.Distance(next.Place, own.Place) > SeatRules.Apart)
                throw new RefusedException("The other seat isn't beside the player's.", Refusal.TooFar);
            if (next.Use != null)
                throw new RefusedException("The other seat is taken.", Refusal.InUse);
            // Occupy frees the old seat first, so all checks come before it: a refused player
            // keeps the old seat.
            Things.Occupy(citizen, next, 0);
        }
        Show(citizen, request.ActionType);
        return new NullRes();
    }

    NullRes LeaveSeat(Citizen citizen, StopInterActReq request)
    {
        if (SeatOf(citizen) is { } seat)
            Things.Free(seat);
        // Sent even if no seat was held, so that others stop showing the last action.
        Show(citizen, 0);
        return new NullRes();
    }

    Thing? SeatOf(Citizen citizen) => Things.Find(citizen, Furniture);

    static void Show(Citizen citizen, int action) => citizen.TellOthers(update =>
        update.PersonInteract = new PersonInteractionInfo { NowInteraction = new PersonInteractionItem { ActionType = action } });
}
