/*
 * The side a language's text starts from; any direction but "rtl" gives LeftToRight.
 */
namespace Fernhallow;

public enum LanguageDirection
{
    LeftToRight,
    RightToLeft,
}
