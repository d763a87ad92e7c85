namespace Veyra.Play.Shops;

/// <summary>
/// Base class of full-screen panels in shops, with a back button and the player's money. When it closes, the player's controls and camera
/// are restored.
/// </summary>
public abstract class ServedPanel<TView> : UIPanel<TView> where TView : UIView, new()
{
    /// <summary>The visit in progress, or null before it begins.</summary>
    protected ShopVisit? Visit { get; private set; }

    /// <summary>Begins the visit. Returns false if it has already begun or there is no player.</summary>
    protected bool Begin(string title)
    {
        if (Visit != null || PlayerManager.Controller.Alive() is not { } player)
            return false;
        Visit = new ShopVisit(player, () =>
        {
            if (isOpen)
                Leave();
        });
        MuiUtil.ShowBackButton(title, () => GoBack());
        UIManager.Open<CashPanel>().Forget();
        return true;
    }

    protected override void OnClose()
    {
        Visit?.End();
        MuiUtil.HideBackButton();
        UIManager.Close(PanelEnum.Cash).Forget();
    }

    protected void Leave() => UIManager.Close(this).Forget();
}
