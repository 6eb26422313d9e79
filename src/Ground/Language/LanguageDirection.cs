/*
 * Gives a language's reading direction; an unset value is LeftToRight, being zero.
 */
namespace Fernhallow.Presentation;

public enum LanguageDirection
{
    LeftToRight,
    RightToLeft,
}
