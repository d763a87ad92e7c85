namespace Veyra.Stage.Entities;

public sealed partial class UserBaseData
{
    /// Of somebody whom the player meets.
    public static UserBaseData Of(HumanBaseData human) => new()
    {
        AccountId = human.Id, RoleId = human.RoleId, RoleName = human.Name ?? "", Gender = (int)human.Gender, LogicServerUnique = 1,
    };

    /// For those who keep it longer than the record lives.
    public UserBaseData Copy() => new()
    {
        AccountId = AccountId, RoleId = RoleId, RoleName = RoleName, Gender = Gender, LogicServerUnique = LogicServerUnique,
        SceneMapUnique = SceneMapUnique, LastOnlineTime = LastOnlineTime,
    };
}
