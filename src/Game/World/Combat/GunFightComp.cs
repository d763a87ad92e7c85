namespace Veyra.World.Combat;

/// What somebody's arms do with a gun. After each pose they bring it to where it is aimed, and then the shot that is due leaves.
public abstract class GunFightComp : Comp, IUpdate
{
    GunPose pose = null!;
    bool isRunning;

    /// The numbers by which others know it.
    public enum SubState { Idle = 1, Aim, Reload, Fire, IdleReload }

    public SubState CurrentSubState { get; protected set; } = SubState.Idle;

    /// His body has to look where he aims.
    public bool IsFighting => CurrentSubState is SubState.Aim or SubState.Fire or SubState.Reload;

    protected Controller Character { get; private set; } = null!;

    protected WeaponComp Weapons { get; private set; } = null!;

    /// Null while his hands are busy with something else.
    protected RemoteWeapon? Gun { get; set; }

    /// The share that is done; below 0 he doesn't reload.
    protected float ReloadShare { get; set; } = -1;

    /// <summary>Off, his arms do with a lowered gun what his movement says.</summary>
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
                // It costs him this shot.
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
