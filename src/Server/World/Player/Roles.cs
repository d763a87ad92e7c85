/*
 * Answers two client commands about an account's roles: one lists them, the other creates a role
 * or changes its clothes. The constructor registers List and Edit, and Edit passes creation on to
 * Create and changes to the Clothes feature. Problems with a name come back as a number in the
 * result, while other refusals are thrown as RefusedException. Each role that goes to the client
 * is built by Describe.
 */
using Veyra.Protocol;
using Veyra.Server.Accounts;

namespace Veyra.Server.World;

/// <summary>Lists, creates and changes the roles of an account.</summary>
sealed class Roles : Feature
{
    /// <summary>Maximum number of roles for one account.</summary>
    const int Most = 4;

    /// <summary>Highest value that clients may send for the age of a voice. The lowest is 0.</summary>
    const int OldestVoice = 2;

    public Roles(GameServer server) : base(server)
    {
        Answer(LogicCmd.UserAvatar, List);
        Answer(LogicCmd.AvatarEdit, Edit);
    }

    UserAvatarRes List(Session session, UserAvatarReq request)
    {
        // An account without a current role gets the id 0.
        var avatar = new UserAvatar { AvatarId = Server.Roles.Current(session.Account)?.Id ?? 0 };
        foreach (var own in Server.Roles.Of(session.Account))
            avatar.AvatarList.Add(Describe(own));
        return new UserAvatarRes { UserAvatar = avatar };
    }

    AvatarEditRes Edit(Session session, AvatarEditReq request)
    {
        if (request.Avatar is not { } wanted)
            throw new RefusedException("There is nobody to change.");
        var clothes = Server.Features.Get<Clothes>();
        return request.EditType switch
        {
            EditAvatarType.Create => Create(session.Account, wanted, clothes),
            EditAvatarType.Modify => new AvatarEditRes { Avatar = Describe(clothes.Dress(session, wanted.AvatarId, wanted.PartList)) },
            _ => throw new RefusedException("not offered yet"),
        };
    }

    AvatarEditRes Create(ulong account, Avatar wanted, Clothes clothes)
    {
        var name = wanted.Name ?? "";
        // Judge takes the name by reference and may change it, so the steps below must use the
        // name as it is after this call.
        var verdict = Server.Names.Judge(ref name);
        if (verdict != NameVerdict.Good)
            return new AvatarEditRes { Result = (int)verdict };
        var own = Server.Roles.Of(account);
        // If the first answer got lost, the client repeats the request. The name is then already taken by the role that the first request
        // has created.
        if (own.Find(role => !role.HasArrived && NameRules.Likeness(role.Name) == NameRules.Likeness(name)) is { } earlier)
            return new AvatarEditRes { Avatar = Describe(earlier) };
        // Checked only after the search for a repeated request. Otherwise a client that repeats
        // the creation of its fourth role would be refused, though the role exists.
        if (own.Count >= Most)
            throw new RefusedException("The account has as many roles as it can.");
        var voice = (Age: wanted.Voice?.VoiceAge ?? 0, Tone: wanted.Voice?.VoiceTone ?? 0);
        // Both limits are inclusive. A request without a voice has 0 for both values and passes.
        if (voice.Age is < 0 or > OldestVoice || voice.Tone is < 0 or > 100)
            throw new RefusedException("Nobody speaks like that.");
        // Any value except 2 becomes 1, so an odd value is not refused.
        var gender = wanted.Gender == 2 ? 2 : 1;
        var made = Server.Roles.Create(new Role(0, account, name, gender)
        {
            Voice = voice, Parts = clothes.Outfit(gender, [], [], wanted.PartList), Place = City.FirstPlace,
        });
        // Null is reported to the client as a taken name, and no role is chosen.
        if (made == null)
            return new AvatarEditRes { Result = (int)NameVerdict.Taken };
        Server.Roles.Choose(made);
        return new AvatarEditRes { Avatar = Describe(made) };
    }

    static Avatar Describe(Role own)
    {
        var voice = new VoicePart { VoiceAge = own.Voice.Age, VoiceTone = own.Voice.Tone };
        var avatar = new Avatar { AvatarId = own.Id, ModelId = own.Model, Gender = own.Gender, Name = own.Name, Voice = voice };
        foreach (var (part, item) in own.Parts)
            avatar.PartList.Add(new AvatarPart { PartId = part, ItemId = item });
        return avatar;
    }
}
