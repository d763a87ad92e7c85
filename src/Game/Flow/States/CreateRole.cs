/*
 * Makes a role by chance, without asking the player, and draws a new one whenever the server
 * refuses. It goes on by a trigger, or throws after the fifth refusal.
 */
using Engine;

namespace Veyra.Gameplay.Flow;

[StandIn("the screens in which the player makes his role himself")]
public sealed class CreateRole : GameState
{
    /// Somebody else may have the first names already.
    const int Names = 5;

    protected override async Task Work()
    {
        // Anything but 0, or the loop would not run at all.
        var result = -1;
        for (var i = 0; i < Names && result != 0; i++)
            result = await Here(RoleManager.CreateRole(RoleManager.MakeByChance()));
        if (result != 0)
            throw new IOException($"创建角色失败 No role can be made: {result}.");
        LaunchManager.Fire("CreateRoleSuccess");
    }
}
