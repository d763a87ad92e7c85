/*
 * The two weights of text; Normal is the zero value.
 */
namespace Engine.Interface;

public enum FontWeight { Normal, Bold }
