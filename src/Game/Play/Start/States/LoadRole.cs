using Veyra.Protocol;

namespace Veyra.Play.Start;

/// <summary>State in which the account's roles are requested, and the newest is chosen.</summary>
public sealed class LoadRole : GameState
{
    protected override async Task Work()
    {
        if (!NetManager.IsConnected)
        {
            // The connection was lost while the player stayed on the title screen. Log in again and continue.
            CheckException.IsTryingAgain = true;
            LaunchManager.ChangeState<WaitingLogin>();
            return;
        }
        await Here(RoleManager.RequestRoleData());
        RoleManager.Role = RoleManager.roleList.FirstOrDefault();
        LaunchManager.Fire(RoleManager.Role == null ? "EnterCreateRole" : "ChooseRoleSuccess");
    }
}
