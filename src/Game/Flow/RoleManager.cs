using Veyra.Framework.Core;
using Veyra.Framework.Monitoring;
using Veyra.Framework.Utility;
using Veyra.Gameplay.Config;
using Veyra.Gameplay.Lib;
using Veyra.Gameplay.Modules.UI;
using Veyra.MLogRuntime;
using Veyra.NetModule;
using AvatarPart = Veyra.NetModule.AvatarPart;

namespace Veyra.Gameplay.Flow;

/// The account's roles, and the one that is played.
public sealed class RoleManager : BaseManager<RoleManager>
{
    /// Who is logged in. A lost connection comes back with these.
    public static ulong user_id;
    public static string token = "";

    public static Avatar? Role { get; set; }

    /// The newest first.
    public static List<Avatar> roleList { get; private set; } = [];

    /// The account has just got its first role.
    public static bool IsFirstTimeGame { get; private set; }

    /// An older list may be another account's, so it goes first.
    public static async Task RequestRoleData()
    {
        (roleList, Role) = ([], null);
        var answer = await NetCmd.UserAvatar(new UserAvatarReq { UserId = user_id });
        if (!answer.IsOk())
            throw new IOException("从服务器读取角色列表数据失败 " + NetManager.Explain(answer.Error));
        roleList = [.. (answer.Data.UserAvatar?.AvatarList ?? []).OrderByDescending(static avatar => avatar.AvatarId)];
        IsFirstTimeGame = roleList.Count == 0;
    }

    /// 0 when it worked, and the role is chosen. 1 is a bad name, 2 one that somebody has, 3 one with a forbidden word.
    public static async Task<int> CreateRole(Avatar avatar)
    {
        var answer = await Edit(EditAvatarType.Create, avatar);
        if (answer.Result != 0)
        {
            MLog.Info?.Log(LogModule.Gameplay + "创建角色失败 命名有误" + answer.Result);
            return answer.Result;
        }
        Role = answer.Avatar ?? throw new IOException("服务器没有给出角色 The server has made a role but doesn't say which.");
        roleList.Add(Role);
        Trace.PostEvent("CreateRoleSuccess");
        return 0;
    }

    /// Gives the role another look.
    public static async Task EditRole(Avatar avatar)
    {
        var answer = await Edit(EditAvatarType.Modify, avatar);
        if (answer.Result != 0)
            throw new IOException($"角色修改失败 The server refuses the look: {answer.Result}.");
        Role = answer.Avatar ?? Role;
    }

    /// Somebody with a name, a face and clothes.
    public static Avatar MakeByChance()
    {
        var gender = Rand.RangeInt(1, 3);
        var choices = gender == 1 ? BodyParts.AvailablePartDict : BodyParts.AvailableFemalePartDict;
        var avatar = new Avatar { AvatarId = 1, ModelId = 1, Gender = gender, Name = BodyPartsMap.GetRandomName() };
        foreach (var type in ConfigLoader.RandomPart?.roleCreateRandomParts ?? [])
            if (choices.GetValueOrDefault(type) is { Count: > 0 } parts)
                avatar.PartList.Add(new AvatarPart { PartId = (int)type, ItemId = parts[Rand.EvaluateInt(parts.Count)].id });
        return avatar;
    }

    static async Task<AvatarEditRes> Edit(EditAvatarType type, Avatar avatar)
    {
        var answer = await NetCmd.AvatarEdit(new AvatarEditReq { UserId = user_id, EditType = type, IsSelect = true, Avatar = avatar });
        return answer.IsOk() ? answer.Data : throw new IOException("创建角色失败 " + (GlobalFunction.GetStringByServerErrorCode(answer.Error.code) ?? NetManager.Explain(answer.Error)));
    }
}
