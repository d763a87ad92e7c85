/*
 * Lists, creates and dresses the roles of an account. EditRole leads to creating or dressing, and
 * ChangeClothes dresses the role that is in the scene; both ways bring the parts into one form
 * with Outfit. A name that can't be used comes back as a result number in a normal answer, while
 * other refusals are thrown.
 */
using Veyra.NetModule;
using Veyra.Server.Accounts;

namespace Veyra.Server.World;

sealed partial class Session
{
    const int MostRoles = 4, MostParts = 64;

    PbObj ListRoles()
    {
        // An AvatarId of 0 tells that no role is current.
        var avatar = new UserAvatar { AvatarId = server.Roles.Current(account)?.Id ?? 0 };
        foreach (var own in server.Roles.Of(account))
            avatar.AvatarList.Add(Describe(own));
        return new UserAvatarRes { UserAvatar = avatar };
    }

    PbObj EditRole(AvatarEditReq request)
    {
        if (request.Avatar is not { } wanted)
            throw new RefusedException("There is nobody to change.");
        return request.EditType switch
        {
            EditAvatarType.Create => CreateRole(wanted),
            EditAvatarType.Modify => new AvatarEditRes { Avatar = Describe(Dress(wanted.AvatarId, wanted.PartList)) },
            _ => throw new RefusedException("not offered yet"),
        };
    }

    AvatarEditRes CreateRole(Avatar wanted)
    {
        if (server.Roles.Of(account).Count >= MostRoles)
            throw new RefusedException("The account has as many roles as it can.");
        var name = wanted.Name ?? "";
        var verdict = server.Names.Judge(name);
        if (verdict != NameVerdict.Good)
            return new AvatarEditRes { Result = (int)verdict };
        // A gender of 2 is kept, and anything else, such as 0 or 7, becomes 1. Create can still
        // return null for a name that was judged good, which is answered as taken.
        var made = server.Roles.Create(new Role(0, account, name, wanted.Gender == 2 ? 2 : 1)
        {
            Model = wanted.ModelId,
            Voice = (wanted.Voice?.VoiceAge ?? 0, wanted.Voice?.VoiceTone ?? 0),
            Parts = Outfit(wanted.PartList),
            Place = City.FirstPlace,
        });
        if (made == null)
            return new AvatarEditRes { Result = (int)NameVerdict.Taken };
        // Makes the new role the current one, which EnterGame takes when the client names none.
        server.Roles.Choose(made);
        return new AvatarEditRes { Avatar = Describe(made) };
    }

    PbObj ChangeClothes(ChangePlayerClotheReq request)
    {
        Dress(Citizen?.Role.Id ?? throw new RefusedException("He is in no scene."), request.NewAvatarList);
        return new NullRes();
    }

    Role Dress(ulong id, PBList<AvatarPart> parts)
    {
        // Needed even if the citizen's role is used below: it proves that the role belongs to this
        // account before anything changes.
        var known = server.Roles.Of(account).Find(own => own.Id == id) ?? throw new RefusedException("The account has no such role.");
        var outfit = Outfit(parts);
        // A role that is in the city has to be changed there, because the citizen holds a Role of
        // its own. Saving only to the store would leave the citizen in the old clothes.
        if (Citizen is { } citizen && citizen.Role.Id == id)
            known = server.City.Dress(citizen, outfit);
        else
            server.Roles.Save(known = known with { Parts = outfit });
        server.Roles.Write();
        return known;
    }

    /// One item for each piece: the last that was named.
    static (int, int)[] Outfit(PBList<AvatarPart> parts)
    {
        // Counts the parts as sent, before repeated ones merge, so 65 entries for a single piece
        // are refused.
        if (parts.Count > MostParts)
            throw new RefusedException("Nobody wears so much.");
        // Sorted by part, whatever the order sent: (3, 10), (1, 5), (3, 12) becomes (1, 5), (3,
        // 12).
        var outfit = new SortedDictionary<int, int>();
        foreach (var part in parts)
            outfit[part.PartId] = part.ItemId;
        return [.. outfit.Select(static worn => (worn.Key, worn.Value))];
    }

    static Avatar Describe(Role own)
    {
        var avatar = new Avatar { AvatarId = own.Id, ModelId = own.Model, Gender = own.Gender, Name = own.Name, Voice = new VoicePart { VoiceAge = own.Voice.Age, VoiceTone = own.Voice.Tone } };
        foreach (var (part, item) in own.Parts)
            avatar.PartList.Add(new AvatarPart { PartId = part, ItemId = item });
        return avatar;
    }
}
