namespace Veyra.Gameplay.Flow;

/// Looks for the role that the player plays.
public sealed class LoadRole : GameState
{
    protected override async Task Work()
    {
        await Here(RoleManager.RequestRoleData());
        RoleManager.Role = RoleManager.roleList.FirstOrDefault();
        LaunchManager.Fire(RoleManager.Role == null ? "EnterCreateRole" : "ChooseRoleSuccess");
    }
}
