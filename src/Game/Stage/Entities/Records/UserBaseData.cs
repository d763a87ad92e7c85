namespace Veyra.Stage.Entities;

public sealed partial class UserBaseData
{
    /// <summary>Creates the data from that of a player in the same scene.</summary>
    public static UserBaseData Of(HumanBaseData human) => new()
    {
        AccountId = human.Id, RoleId = human.RoleId, RoleName = human.Name ?? "", Gender = (int)human.Gender, LogicServerUnique = 1,
    };

    /// <summary>Returns a copy that can be kept longer than the original record.</summary>
    public UserBaseData Copy() => new()
    {
        AccountId = AccountId, RoleId = RoleId, RoleName = RoleName, Gender = Gender, LogicServerUnique = LogicServerUnique,
        SceneMapUnique = SceneMapUnique, LastOnlineTime = LastOnlineTime,
    };
}
