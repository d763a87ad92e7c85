using Veyra.Protocol;
using Veyra.Server.Accounts;
using PartType = Veyra.Config.ConfigEnum.AvatarPartType;

namespace Veyra.Server.World;

/// What people look like, and who may wear what.
sealed class Clothes : Feature
{
    const int MostParts = 64;

    public Clothes(GameServer server) : base(server) => Answer(SceneCmd.ChangePlayerClothe, Change);

    void Change(Session session, ChangePlayerClotheReq request) =>
        Dress(session, session.Citizen?.Role.Id ?? throw new RefusedException("He is in no scene."), request.NewAvatarList);

    internal Role Dress(Session session, ulong id, PBList<AvatarPart> parts)
    {
        var own = Server.Roles.Of(session.Account, id);
        var dressed = own with { Parts = Outfit(own.Gender, own.Parts, parts) };
        Server.Roles.Dress(id, dressed.Parts);
        lock (Universe.Door)
            if (session.Citizen is { } citizen && citizen.Role.Id == id)
                citizen.Dress(dressed.Parts);
        return dressed;
    }

    /// One part for each slot, the last that was named. What can't be taken off stays on when the list leaves it out.
    internal (int, int)[] Outfit(int gender, (int Slot, int Part)[] worn, PBList<AvatarPart> wanted)
    {
        if (wanted.Count > MostParts)
            throw new RefusedException("Nobody wears so much.");
        var outfit = new SortedDictionary<int, int>();
        foreach (var (slot, part) in worn)
            if (Server.Tables.AvatarPartCfg.GetValueOrDefault(slot) is { canBeTakeOff: false })
                outfit[slot] = part;
        foreach (var part in wanted)
        {
            // The body's own, whatever a list says.
            if (part.PartId is (int)PartType.Head or (int)PartType.UpperBody)
                continue;
            if (!worn.Contains((part.PartId, part.ItemId)) && !MayWear(gender, part.PartId, part.ItemId))
                throw new RefusedException($"He may not wear {part.ItemId} in slot {part.PartId}.", Refusal.NotHisToWear);
            outfit[part.PartId] = part.ItemId;
        }
        return [.. outfit.Select(static worn => (worn.Key, worn.Value))];
    }

    /// What fits the body and is free.
    bool MayWear(int gender, int slot, int id) => Server.Tables.AvatarPart.TryGetValue(id, out var part) && (int)part.partType == slot
        && (part.gender == 0 || part.gender == gender) && part.playerReplaceable;
}
