using Veyra.Protocol;

namespace Veyra.Server.World;

/// What somebody keeps in the trunk. Whichever of his cars he opens, it is all there; so nothing is lost with one that he sells.
sealed class Trunks : Feature
{
    const int Cells = 20;

    public Trunks(GameServer server) : base(server) => Answer(SceneCmd.TransferItem, Transfer);

    /// After his belongings, of which it is a part.
    internal override void Enter(Citizen citizen) =>
        (citizen.Belongings.TrunkBackpackInfo ??= new VehicleBackpackProto { Backpack = new BackpackProto { MaxSize = Cells } }).Backpack!.IsFull = true;

    void Transfer(Citizen citizen, TransferItemReq request)
    {
        if (citizen.Vitals.IsDead || !Server.Features.Get<Garages>().IsAtOwn(citizen))
            throw new RefusedException("He isn't at his car.", Refusal.TooFar);
        var (bag, trunk) = (citizen.Belongings.BackpackInfo!, citizen.Belongings.TrunkBackpackInfo!.Backpack!);
        var belongings = Server.Features.Get<Belongings>();
        if (request.VehicleToBackpack is { } taken && trunk.BackCellList.Find(cell => cell.CellIndex == taken.CellIndex)?.ItemInfo?.Item is { } item)
            Server.Features.Get<LootRuns>().CheckWeight(citizen, item.PropId, taken.ItemNum);
        var (inTrunk, inBag) = request switch
        {
            { BackpackToVehicle: { } slot } => belongings.Move(bag, trunk, slot),
            { VehicleToBackpack: { } slot } when belongings.Move(trunk, bag, slot) is var (to, from) => (from, to),
            _ => throw new RefusedException("He moves nothing."),
        };
        belongings.Save(citizen);
        var news = new UserDataProto { TrunkBackpackInfo = Tell(trunk, inTrunk) };
        belongings.Tell(citizen, inBag, news);
        citizen.Session.Push(SceneCmd.UpdateUserData, news);
    }

    /// What is in a cell now.
    internal static VehicleBackpackProto Tell(BackpackProto trunk, BackpackCellProto cell) =>
        new() { Backpack = new BackpackProto { MaxSize = trunk.MaxSize, BackCellList = { cell } } };
}
