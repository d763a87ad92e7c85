namespace Veyra.World.Combat;

/// <summary>
/// Base of components that pose a character's arms with a gun. After each animation the arms aim the gun, then the pending shot is fired.
/// </summary>
public abstract class GunFightComp : Comp, IUpdate
{
    GunPose pose = null!;
    bool isRunning;

    /// <summary>Actions with the gun. The numbers are sent to other clients, so they must not change.</summary>
    public enum SubState { Idle = 1, Aim, Reload, Fire, IdleReload }

    public SubState CurrentSubState { get; protected set; } = SubState.Idle;

    /// <summary>True while the body has to face the target.</summary>
    public bool IsFighting => CurrentSubState is SubState.Aim or SubState.Fire or SubState.Reload;

    protected Controller Character { get; private set; } = null!;

    protected WeaponComp Weapons { get; private set; } = null!;

    /// <summary>The gun in use; null while the hands are busy with something else.</summary>
    protected RemoteWeapon? Gun { get; set; }

    /// <summary>Progress of reloading from 0 to 1; negative when not reloading.</summary>
    protected float ReloadShare { get; set; } = -1;

    /// <summary>True if the arms hold the gun ready; false if they follow the animation.</summary>
    protected virtual bool IsReady => true;

    protected abstract Vector3 FindAimPoint();

    public abstract void OnUpdate(float dt);

    protected override void OnAdd(ICompOwner owner)
    {
        Character = (Controller)owner;
        Weapons = Character.GetComp<WeaponComp>()!;
        pose = new GunPose(Character);
        if (!isRunning)
            FollowPoses().Forget();
    }

    protected override void OnClear()
    {
        Gun = null;
        CurrentSubState = SubState.Idle;
        ReloadShare = -1;
    }

    async Task FollowPoses()
    {
        isRunning = true;
        while (!IsDisposed && Character.Alive() != null)
        {
            await Frame.AfterLate();
            try
            {
                if (!IsDisposed && Character.Alive() != null)
                    AfterPose();
            }
            catch (Exception fault)
            {
                // An error must not stop the following frames.
                MLog.Exception(fault, nameof(GunFightComp));
            }
        }
        isRunning = false;
    }

    void AfterPose()
    {
        var target = FindAimPoint();
        pose.Apply(Gun, target, IsFighting && ReloadShare < 0, IsReady, ReloadShare);
        if (Gun?.Gun is not { } gun)
            return;
        gun.RaycastDestinationPos = target;
        gun.FireIfDue();
    }
}
