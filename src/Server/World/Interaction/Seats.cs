using Veyra.Config;
using Veyra.Protocol;

namespace Veyra.Server.World;

/// <summary>Chairs, benches and sofas: who sits down, turns, moves over and gets up.</summary>
sealed class Seats : Feature
{
    /// <summary>The flag of what one sits on.</summary>
    const int Furniture = ConfigConst.GameplayFlag.ENTITY_FEATURE_INTERACTABLE_FURNITURE;

    /// Metres from one seat to the next.
    const float BesideSeat = 1.1f;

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
            throw new RefusedException("Nobody sits on that.");
        if (seat.Use != null)
            throw new RefusedException("Somebody sits there.", Refusal.InUse);
        Things.Occupy(citizen, seat, 0);
        Server.Features.Get<Runs>().Hear(DeedKind.Touched, citizen, seat);
        return new OccupyFurnitureInteractPointRes { EntityId = seat.Entity, IsSuccess = true };
    }

    ReleaseFurnitureInteractPointRes GetUp(Citizen citizen, ReleaseFurnitureInteractPointReq request)
    {
        if (citizen.Scene.Entities.Find<Thing>(request.EntityId) is { Use: var (who, _, _) } seat && who == citizen)
            Things.Free(seat);
        return new ReleaseFurnitureInteractPointRes();
    }

    /// Whoever sits turns, gets up, or moves over to the seat beside his, if nobody has it. The others see him do so.
    NullRes MoveOnSeat(Citizen citizen, StartInterActReq request)
    {
        if ((ConfigEnum.ActionType)request.ActionType is < ConfigEnum.ActionType.SitEnter or > ConfigEnum.ActionType.SitTurnFromLeft)
            throw new RefusedException("Nobody does that on a seat.");
        if (SeatOf(citizen) is not { } own)
            throw new RefusedException("He doesn't sit.", Refusal.Gone);
        if (request.TargetEntity != own.Entity)
        {
            var next = Things.Near(citizen, request.TargetEntity);
            if (!next.Has(Furniture) || Vector3.Distance(next.Place, own.Place) > BesideSeat)
                throw new RefusedException("It isn't beside his.", Refusal.TooFar);
            if (next.Use != null)
                throw new RefusedException("Somebody sits there.", Refusal.InUse);
            Things.Occupy(citizen, next, 0);
        }
        Show(citizen, request.ActionType);
        return new NullRes();
    }

    NullRes LeaveSeat(Citizen citizen, StopInterActReq request)
    {
        if (SeatOf(citizen) is { } seat)
            Things.Free(seat);
        Show(citizen, 0);
        return new NullRes();
    }

    Thing? SeatOf(Citizen citizen) => Things.Find(citizen, Furniture);

    static void Show(Citizen citizen, int action) => citizen.TellOthers(update =>
        update.PersonInteract = new PersonInteractionInfo { NowInteraction = new PersonInteractionItem { ActionType = action } });
}
