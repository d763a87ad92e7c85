namespace Veyra.Play.Hud;

interface IPedMark
{
    /// <summary>Sets the player whom the mark belongs to. Null releases the mark for another player.</summary>
    void SetFocusedPed(PedController? ped);

    /// <summary>Moves the mark to the player's present position.</summary>
    void Refresh();
}
