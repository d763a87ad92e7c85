namespace Veyra.World.Interaction;

/// <summary>A tree that the player shakes. The better the result of the key game, the more fruit falls.</summary>
public sealed class FruitTree : GatheredTree
{
    const string Shake = "Animation/Transitions/Player/Interact/anim_chr_use_shake.asset";

    /// <summary>Seconds that the two marks of the key game take to run towards each other once.</summary>
    const float RunTime = 1.3f;

    bool isShaken;

    internal override float ArmLength => 0.8f;

    protected override (float Lowest, float Highest, float Wide) Crown => (3.2f, 4.4f, 1.2f);

    public override void OnStartSpecialInteract(PlayerController player) => Gather(player).Forget();

    /// <summary>Ends the key game if the tree disappears.</summary>
    protected override void OnDisable()
    {
        if (isShaken)
            EventManager.SendEvent(InteractionEvents.GameEnds);
    }

    async Task Gather(PlayerController player)
    {
        SwitchState(player, Shake);
        isShaken = true;
        var level = await InteractionQTE(RunTime);
        isShaken = false;
        TriggerServerEvent(Gathered, level);
        ClearState(player);
    }
}
