namespace Veyra.Play.Activities;

/// The player watches somebody dance, and does nothing else. He is in the picture himself, and so is who watches beside him.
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
