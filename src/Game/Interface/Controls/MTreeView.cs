/*
 * Adds nothing to Element but a type of its own.
 */
using Engine.Interface;

namespace Veyra.Framework.UI;

public class MTreeView : Element;
