namespace Veyra.Play.Hud;

interface IPedMark
{
    /// Null sets it free for another.
    void SetFocusedPed(PedController? ped);

    /// To where he is now.
    void Refresh();
}
