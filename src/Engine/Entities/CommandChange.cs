/*
 * Selects how CommandValues.Play treats a component that is present or missing.
 */
namespace Engine.Entities;

enum CommandChange { Add, Set, Remove }
