using Key = Veyra.Config.ConfigEnum.NpcTransitionKey;

namespace Veyra.World.Npcs;

/// <summary>A strong NPC dashes out of the way of a vehicle that is too high to jump over.</summary>
public sealed class HumanDodgeFlashState : HumanReflexSubState
{
    /// <summary>Length of the dash in metres.</summary>
    const float Metres = 3;

    /// <summary>Duration of the dash in seconds.</summary>
    const float Seconds = 0.2f;

    public Vector3 Way { get; set; }

    public override void OnEnter()
    {
        base.OnEnter();
        var way = Vector3.Normalize(Way) * Metres;
        Face(way);
        Carry(way, Seconds);
        PlayOnce(Key.ReactionFlashDodge);
    }
}
