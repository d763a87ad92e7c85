namespace Veyra.Play.Social.Chat;

/// Stands above each conversation.
public sealed class ChatTipInfoWidget : UIWidget<ChatTipInfoWidgetView>;
