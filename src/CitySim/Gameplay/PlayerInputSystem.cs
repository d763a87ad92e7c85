/*
 * Turns the device input into the InputComponent of the player's entity once per update.
 * PlayerTargetSystem runs afterwards and reads the shoot direction from it, where a zero vector
 * means that the player is not shooting.
 */
using CitySim.Bridge;
using CitySim.Npcs;

namespace CitySim.Gameplay;

/// <summary>Passes the player's input to the player's character.</summary>
[UpdateIn<FrameStartGroup>]
public sealed class PlayerInputSystem : GameSystem
{
    Query player = null!;

    public IMotionInput Input { get; set; } = new EmptyInput();

    protected override void OnCreate()
    {
        Require<Config<GeneralSettingData>>();
        Require(player = Query().All<PlayerTag, InputComponent, LocalTransform>());
    }

    protected override void OnUpdate()
    {
        var isPlace = World.Config<GeneralSettingData>().ShootDirectionSource == ShootDirectionSource.Mouse;
        var fire = Input.FireInput;
        // With the mouse, fire is a point in the world, so the player's position is subtracted.
        // The tiny Z keeps Normalize from dividing by zero: a point straight above the player
        // gives (0, 0, 1).
        foreach (var rows in player)
            foreach (var i in rows)
                rows.Write<InputComponent>()[i] = new InputComponent
                {
                    MovingInput = new Vector2(Input.MovementInput.X, Input.MovementInput.Z),
                    ShootDirection = fire == default ? default
                        : Vector3.Normalize((isPlace ? fire - rows.Read<LocalTransform>()[i].Position : fire) with { Y = 0 }
                            + new Vector3(0, 0, 1e-6f)),
                };
    }
}
