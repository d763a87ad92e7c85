namespace Veyra.Play.Start;

/// <summary>Tells players at the title that touch controls are on, in case they chose them by mistake.</summary>
public sealed class SplashMobileTipWidget : UIWidget<SplashMobileTipWidgetView>;
