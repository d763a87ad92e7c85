namespace Veyra.Play.Social.Chat;

/// <summary>Notice at the top of each conversation.</summary>
public sealed class ChatTipInfoWidget : UIWidget<ChatTipInfoWidgetView>;
