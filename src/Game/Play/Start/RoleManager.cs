using Veyra.Protocol;

namespace Veyra.Play.Start;

/// The account's roles, and the one that is played.
public sealed class RoleManager : BaseManager<RoleManager>
{
    /// Who is logged in.
    public static ulong user_id;

    public static Avatar? Role { get; set; }

    /// The newest first.
    public static List<Avatar> roleList { get; private set; } = [];

    /// The account has just got its first role.
    public static bool IsFirstTimeGame { get; private set; }

    /// An older list may be another account's, so it goes first.
    public static async Task RequestRoleData()
    {
        roleList = [];
        Role = null;
        var answer = await NetCmd.UserAvatar(new UserAvatarReq { UserId = user_id });
        if (!answer.IsOk())
            throw NetManager.Fault("无法读取角色列表", answer.Error);
        roleList = [.. (answer.Data.UserAvatar?.AvatarList ?? []).OrderByDescending(static avatar => avatar.AvatarId)];
        IsFirstTimeGame = roleList.Count == 0;
    }

    /// 0 when it worked, and the role is chosen. 1 is a bad name, 2 one that somebody has, 3 one with a forbidden word; at -1 he has read
    /// what went wrong.
    public static async Task<int> CreateRole(Avatar avatar)
    {
        if (await Edit(EditAvatarType.Create, avatar) is not { } answer)
            return -1;
        if (answer.Result != 0)
        {
            MLog.Info?.Log(LogModule.Gameplay + "创建角色失败 命名有误" + answer.Result);
            return answer.Result;
        }
        Role = answer.Avatar;
        if (Role == null)
            return -1;
        roleList.Add(Role);
        Trace.PostEvent("CreateRoleSuccess");
        return 0;
    }

    /// Gives the role another look. False when he has read why not.
    public static async Task<bool> EditRole(Avatar avatar)
    {
        if (await Edit(EditAvatarType.Modify, avatar) is not { Result: 0 } answer)
            return false;
        Role = answer.Avatar ?? Role;
        return true;
    }

    static async Task<AvatarEditRes?> Edit(EditAvatarType type, Avatar avatar)
    {
        var answer = await NetCmd.AvatarEdit(new AvatarEditReq { UserId = user_id, EditType = type, IsSelect = true, Avatar = avatar });
        if (answer.IsOk())
            return answer.Data;
        var fault = NetManager.Fault(type == EditAvatarType.Create ? "创建角色失败" : "角色修改失败", answer.Error).Message;
        MLog.Info?.Log(LogModule.Gameplay + fault);
        // Without a connection he reads that already, and begins anew.
        if (NetManager.IsConnected)
            PopupManager.Show(new PopupInfoResult(fault, PopupManager.Hide));
        return null;
    }
}
