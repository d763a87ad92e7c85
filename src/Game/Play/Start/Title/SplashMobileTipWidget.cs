namespace Veyra.Play.Start;

/// For who has switched on touch controls by mistake.
public sealed class SplashMobileTipWidget : UIWidget<SplashMobileTipWidgetView>;
