using System.Collections.Immutable;
using Veyra.Protocol;
using Veyra.Server.Accounts;
using PartType = Veyra.Config.ConfigEnum.AvatarPartType;

namespace Veyra.Server.World;

/// <summary>
/// Manages what players look like. They may wear what fits the body and is free or their own, and whatever they already wear.
/// </summary>
sealed class Clothes : Feature
{
    /// <summary>Maximum number of parts in a request.</summary>
    const int MostParts = 64;

    public Clothes(GameServer server) : base(server)
    {
        Answer(SceneCmd.ChangePlayerClothe, Change);
        Answer(SceneCmd.WearClothing, Wear);
        Answer(SceneCmd.UnwearClothing, TakeOff);
    }

    void Change(Session session, ChangePlayerClotheReq request) =>
        Dress(session, session.Citizen?.Role.Id ?? throw new RefusedException("He is in no scene."), request.NewAvatarList);

    void Wear(Citizen citizen, WearClothingReq request)
    {
        var part = Server.Tables.Item.TryGetValue(request.ItemId, out var item) ? Server.Tables.AvatarPart.GetValueOrDefault(item.avaterId)
            : null;
        if (part == null || !MayWear(citizen.Role.Gender, citizen.Goods.Clothes, (int)part.partType, part.id))
            throw new RefusedException($"He may not wear {request.ItemId}.", Refusal.NotHisToWear);
        PutOn(citizen, part);
    }

    void TakeOff(Citizen citizen, UnwearClothingReq request)
    {
        if (Server.Tables.AvatarPartCfg.GetValueOrDefault(request.Part) is not { canBeTakeOff: true })
            throw new RefusedException($"Nobody goes without {request.Part}.", Refusal.NotOffered);
        Dress(citizen, [.. citizen.Role.Parts.Where(worn => worn.Part != request.Part)]);
    }

    internal Role Dress(Session session, ulong id, PBList<AvatarPart> parts)
    {
        var own = Server.Roles.Of(session.Account, id);
        var owned = Server.Features.Get<Ledger>().Find(id)?.Clothes ?? [];
        var dressed = own with { Parts = Outfit(own.Gender, owned, own.Parts, parts) };
        lock (Universe.Door)
            if (session.Citizen is { } citizen && citizen.Role.Id == id)
                Dress(citizen, dressed.Parts);
            else
                Server.Roles.Dress(id, dressed.Parts);
        return dressed;
    }

    internal void PutOn(Citizen citizen, Config.AvatarPart part) =>
        Dress(citizen, [.. citizen.Role.Parts.Where(worn => worn.Part != (int)part.partType)
            .Append(((int)part.partType, part.id)).Order()]);

    /// <summary>
    /// Returns an outfit with one part for each slot, the last that <paramref name="wanted"/> names. Parts that can't be taken off stay if
    /// it names none for their slot. Throws if the player may not wear one of them.
    /// </summary>
    internal (int, int)[] Outfit(int gender, ImmutableArray<int> owned, (int Slot, int Part)[] worn, PBList<AvatarPart> wanted)
    {
        if (wanted.Count > MostParts)
            throw new RefusedException("Nobody wears so much.");
        var outfit = new SortedDictionary<int, int>();
        foreach (var (slot, part) in worn)
            if (Server.Tables.AvatarPartCfg.GetValueOrDefault(slot) is { canBeTakeOff: false })
                outfit[slot] = part;
        foreach (var part in wanted)
        {
            // Head and body are part of the role and can't be changed by this request.
            if (part.PartId is (int)PartType.Head or (int)PartType.UpperBody)
                continue;
            if (!worn.Contains((part.PartId, part.ItemId)) && !MayWear(gender, owned, part.PartId, part.ItemId))
                throw new RefusedException($"He may not wear {part.ItemId} in slot {part.PartId}.", Refusal.NotHisToWear);
            outfit[part.PartId] = part.ItemId;
        }
        return [.. outfit.Select(static worn => (worn.Key, worn.Value))];
    }

    /// <summary>Returns the items of all clothes that a role wears.</summary>
    internal ImmutableArray<int> ItemsOf(Role role)
    {
        var worn = role.Parts.Select(static worn => worn.Item).ToHashSet();
        return [.. Server.Tables.Item.Values
            .Where(item => worn.Contains(item.avaterId) && IsClothing(Server.Tables.AvatarPart[item.avaterId].partType))
            .Select(static item => item.id)];
    }

    internal static bool IsClothing(PartType slot) => slot is >= PartType.Headwear and <= PartType.Earrings;

    bool MayWear(int gender, ImmutableArray<int> owned, int slot, int id) => Server.Tables.AvatarPart.TryGetValue(id, out var part)
        && (int)part.partType == slot && ClothesRules.Fits(part, gender) && (part.playerReplaceable
            || owned.Any(item => Server.Tables.Item.GetValueOrDefault(item)?.avaterId == id));

    void Dress(Citizen citizen, (int, int)[] parts)
    {
        Server.Roles.Dress(citizen.Role.Id, parts);
        citizen.Dress(parts);
    }
}
