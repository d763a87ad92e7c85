/*
 * Selects whom a call reaches: the first driver among the contacts, or the given contact.
 */
namespace Veyra.Play.Phone.Contacts;

public enum PhoneDailingType { CallCar, CallContact }
