/*
 * Tells unread mails from read ones, with Unread as the default value.
 */
namespace Veyra.Stage.Entities;

public enum MailStatus { Unread, Read }
