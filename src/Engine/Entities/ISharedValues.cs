/*
 * Lets one dictionary hold SharedValues of different types; SharedOf casts them back.
 */
namespace Engine.Entities;

interface ISharedValues;
