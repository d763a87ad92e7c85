using System.Numerics;
using Engine;
using Veyra.NetModule;
using Veyra.Server.Accounts;

namespace Veyra.Server.World;

/// What the server can be asked and told. All else is not offered yet.
sealed partial class Session
{
    /// Where new people arrive.
    static readonly Vector3 firstPlace = new(-172.4f, 0.4f, -222);

    const int MostRoles = 4, LongestName = 16, MostParts = 64;
    const int BadName = 1, NameTaken = 2;

    static readonly Dictionary<(ModuleCmd, int), Answer> answers = new()
    {
        [(ModuleCmd.Gateway, 1)] = (session, body) => session.Authenticate(Read<AuthenticateUserReq>(body)),
        [(ModuleCmd.Gateway, 2)] = (session, _) => new Pong { Stamp = session.clock.GetUtcNow().ToUnixTimeMilliseconds() },
        [(ModuleCmd.Gateway, 50)] = (session, body) => session.EnterGame(Read<EnterGameReq>(body)),
        [(ModuleCmd.Logic, 1)] = (session, _) => session.ListRoles(),
        [(ModuleCmd.Logic, 2)] = (session, body) => session.EditRole(Read<AvatarEditReq>(body)),
        [(ModuleCmd.Logic, 201)] = (session, _) => session.EnterCity(),
        [(ModuleCmd.Logic, 202)] = (session, _) => session.EnterCity(),
        [(ModuleCmd.Logic, 203)] = (session, _) => session.LeaveCity(),
        [(ModuleCmd.Scene, 103)] = (session, _) => session.FinishLoading(),
        [(ModuleCmd.Scene, 1000)] = (session, body) => session.Act(Read<ActionReq>(body)),
        [(ModuleCmd.Scene, 1001)] = (session, body) => session.Move(Read<MoveReq>(body)),
    };

    static unsafe T Read<T>(ReadOnlySpan<byte> body) where T : class, PbObj, new()
    {
        var message = new T();
        fixed (byte* bytes = body)
            if (message.Unmarshal(bytes, body.Length) != 0)
                throw new IOException($"What came is no {typeof(T).Name}.");
        return message;
    }

    PbObj Authenticate(AuthenticateUserReq request)
    {
        if (account != 0 || !tickets.Accept(request.UserId, request.Token))
            throw new RefusedException("The login has expired. Log in again.");
        account = request.UserId;
        connection.LimitSilence(longestSilence, clock);
        online.AddOrUpdate(account, this, (_, earlier) =>
        {
            earlier.Push(ModuleCmd.Gateway, 52, new PushSystemMessageProto { MessageType = PushSystemMessageType.OtherLogin });
            earlier.connection.Close("The account has come in elsewhere.");
            return this;
        });
        return new GatewayLoginRes { Ip = (connection.Remote as System.Net.IPEndPoint)?.Address.ToString() ?? "local", IsLogin = true };
    }

    PbObj ListRoles()
    {
        var avatar = new UserAvatar();
        foreach (var own in accounts.RolesOf(account))
        {
            avatar.AvatarList.Add(Describe(own));
            avatar.AvatarId = own.Id;
        }
        return new UserAvatarRes { UserAvatar = avatar };
    }

    PbObj EditRole(AvatarEditReq request)
    {
        if (request.Avatar is not { } wanted || wanted.PartList.Count > MostParts)
            throw new RefusedException("There is nobody to change.");
        var parts = wanted.PartList.Select(static part => (part.PartId, part.ItemId)).ToArray();
        var own = accounts.RolesOf(account);
        switch (request.EditType)
        {
            case EditAvatarType.Create when own.Count >= MostRoles:
                throw new RefusedException("The account has as many roles as it can.");
            case EditAvatarType.Create:
                var name = wanted.Name?.Trim() ?? "";
                if (name.Length is 0 or > LongestName || name.Any(char.IsControl))
                    return new AvatarEditRes { Result = BadName };
                var made = accounts.Create(new Role(0, account, name, wanted.Gender == 1 ? 1 : 2) { Parts = parts, Place = firstPlace });
                return made == null ? new AvatarEditRes { Result = NameTaken } : new AvatarEditRes { Avatar = Describe(made) };
            case EditAvatarType.Modify when own.Find(known => known.Id == wanted.AvatarId) is { } known:
                known = (citizen?.Role.Id == known.Id ? citizen.Role : known) with { Parts = parts };
                accounts.Save(known);
                if (citizen?.Role.Id == known.Id)
                    city.Dress(citizen, known);
                return new AvatarEditRes { Avatar = Describe(known) };
            default:
                throw new RefusedException("not offered yet");
        }
    }

    /// After a lost connection the client names no role: it is the one of before.
    PbObj EnterGame(EnterGameReq request)
    {
        var own = accounts.RolesOf(account);
        role = (request.RoleId == 0 ? own.LastOrDefault() : own.Find(known => known.Id == request.RoleId)) ?? throw new RefusedException("The account has no such role.");
        var scene = new SceneBaseProto { SceneUid = City.SceneUnique, SceneServer = 1, SceneType = SceneTypeEnumProto.City };
        return new UserLogicData { LogicServer = 1, SceneInfo = role.Place == firstPlace ? new UserSceneProto { TargetSceneInfo = scene } : new UserSceneProto { NowSceneInfo = scene } };
    }

    PbObj EnterCity()
    {
        if (role == null)
            throw new RefusedException("No role has been chosen.");
        if (citizen != null)
        {
            role = citizen.Role;
            city.Leave(citizen);
        }
        (citizen, var reply) = city.Enter(role, this);
        return reply;
    }

    PbObj? LeaveCity()
    {
        if (citizen != null)
        {
            role = citizen.Role;
            city.Leave(citizen);
        }
        citizen = null;
        return null;
    }

    PbObj FinishLoading()
    {
        if (citizen == null)
            throw new RefusedException("He is in no scene.");
        city.Appear(citizen);
        var place = citizen.Role.Place;
        return new LoadingFinishRes { Account = account, RoleId = citizen.Role.Id, SceneUnique = City.SceneUnique, EntityId = citizen.Entity, Location = new() { X = place.X, Y = place.Y, Z = place.Z } };
    }

    PbObj? Move(MoveReq request)
    {
        if (citizen != null && !city.Move(citizen, request) && !hasCheated)
        {
            hasCheated = true;
            Log.Warning($"Role {citizen.Role.Id} moves as nobody can; that is not passed on.");
        }
        return null;
    }

    PbObj? Act(ActionReq request)
    {
        if (citizen != null && request.Action is { } action)
            city.Act(citizen, action);
        return null;
    }

    static Avatar Describe(Role own)
    {
        var avatar = new Avatar { AvatarId = own.Id, Gender = own.Gender, Name = own.Name };
        foreach (var (part, item) in own.Parts)
            avatar.PartList.Add(new AvatarPart { PartId = part, ItemId = item });
        return avatar;
    }
}
