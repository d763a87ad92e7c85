namespace Veyra.World.Entities;

public enum MailStatus { Unread, Read }
