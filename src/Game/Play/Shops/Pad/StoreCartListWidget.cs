/*
 * Binds a scroll view to the lines of a Cart and refreshes it with the new number of lines
 * whenever the cart changes.
 */
namespace Veyra.Play.Shops;

/// <summary>The content of the cart.</summary>
public sealed class StoreCartListWidget : UIWidget<StoreCartListWidgetView>
{
    /// <summary>
    /// Empty until Bind replaces it with the shared cart.
    /// </summary>
    Cart cart = new();

    public void Bind(Cart cart)
    {
        this.cart = cart;
        View.cartScrollView.RegisterWidget<StoreCartContentWidget>((line, index) => line.SetInfo(cart, cart.Lines.ElementAt(index).Key));
        Listen(ShopEvents.CartChanged, Refresh);
        Refresh();
    }

    void Refresh() => View.cartScrollView.Refresh<StoreCartContentWidget>(cart.Lines.Count);
}
