namespace Veyra.World.Interaction;

/// One shakes it, and the better one does, the more falls. What flies is a picture: it lies in the bag with the server's word.
public sealed class FruitTree : GatheredTree
{
    const string Shake = "Animation/Transitions/Player/Interact/anim_chr_use_shake.asset";

    /// Seconds of each run of the marks.
    const float RunTime = 1.3f;

    bool isShaken;

    internal override float ArmLength => 0.8f;

    protected override (float Lowest, float Highest, float Wide) Crown => (3.2f, 4.4f, 1.2f);

    public override void OnStartSpecialInteract(PlayerController player) => Gather(player).Forget();

    /// With the tree the game is over.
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
