/*
 * Ties the small logo's view to a widget without adding any behaviour.
 */
namespace Veyra.Play.Start;

public sealed class LogoDisplaySmallWidget : UIWidget<LogoDisplaySmallWidgetView>;
