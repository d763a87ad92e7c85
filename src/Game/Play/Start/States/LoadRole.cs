using Veyra.Protocol;

namespace Veyra.Play.Start;

/// Looks for the role that the player plays.
public sealed class LoadRole : GameState
{
    protected override async Task Work()
    {
        if (!NetManager.IsConnected)
        {
            // He was away from the title for long. Logged in anew, he goes on.
            CheckException.IsTryingAgain = true;
            LaunchManager.ChangeState<WaitingLogin>();
            return;
        }
        await Here(RoleManager.RequestRoleData());
        RoleManager.Role = RoleManager.roleList.FirstOrDefault();
        LaunchManager.Fire(RoleManager.Role == null ? "EnterCreateRole" : "ChooseRoleSuccess");
    }
}
