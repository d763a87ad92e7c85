/*
 * One selector with its declarations; Order ranks otherwise equal rules.
 */
namespace Engine.Interface;

sealed record StyleRule(Selector Selector, Declaration[] Declarations, int Order);
