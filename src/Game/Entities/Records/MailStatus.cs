/*
 * Tells read mail from unread; the default is Unread.
 */
namespace Veyra.Gameplay.Modules.BigWorld;

public enum MailStatus { Unread, Read }
