using Veyra.Config;
using Veyra.Protocol;

namespace Veyra.Play.Start;

/// <summary>Holds the account's roles and the one that is played.</summary>
public sealed class RoleManager : BaseManager<RoleManager>
{
    /// <summary>Id of the account that is logged in.</summary>
    public static ulong user_id;

    public static Avatar? Role
    {
        get;
        set
        {
            field = value;
            if (value?.Voice is { } voice)
                AudioManager.SetPlayerVoice((ConfigEnum.Gender)value.Gender, (VoiceAge)voice.VoiceAge, voice.VoiceTone);
        }
    }

    /// <summary>The account's roles, the newest first.</summary>
    public static List<Avatar> roleList { get; private set; } = [];

    /// <summary>Whether the account had no role when it logged in.</summary>
    public static bool IsFirstTimeGame { get; private set; }

    /// <summary>Requests the account's roles. The old list is cleared first, because it may belong to another account.</summary>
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

    /// <summary>
    /// Creates a role and chooses it. Returns 0 on success, 1 for an invalid name, 2 for a name in use, 3 for a name with a forbidden word,
    /// and -1 after an error that the player has been shown.
    /// </summary>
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

    /// <summary>Changes the role's appearance. Returns false after an error that the player has been shown.</summary>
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
        // If the connection is lost, another message already tells the player, who can create the role again later.
        if (NetManager.IsConnected)
            PopupManager.Show(new PopupInfoResult(fault, PopupManager.Hide));
        return null;
    }
}
