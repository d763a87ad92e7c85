/*
 * Writes the text that the owner passes into its label.
 */
namespace Veyra.Play.Tips;

public sealed class InsufficientBalanceWidget : UIWidget<InsufficientBalanceWidgetView>
{
    public void SetInfo(string info) => View.insufficientBalanceLabel.Text = info;
}
