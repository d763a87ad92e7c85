namespace Veyra.Play.Activities;

/// <summary>The state of a player who watches a dance. Unlike in shops, the player and other guests stay visible.</summary>
public class ClubVisit : ShopVisit
{
    public ClubVisit(PlayerController player, Action ended) : base(player, ended) => IsOn = true;

    public static bool IsOn { get; private set; }

    protected override bool IsAlone => false;

    public void See(Transform? eye)
    {
        if (eye.Alive() == null)
            return;
        Film(eye!.Position, eye.Rotation, isHeSeen: true);
    }

    protected override void OnEnd() => IsOn = false;
}
