namespace Fernhallow.Tests;

/// <summary>A rule for all authored content. To add a check, write a class in this folder; <see cref="ContentTests"/> finds it.</summary>
public interface IContentCheck
{
    /// <summary>
    /// Returns all errors. Each begins with the file and the line; the file name may be without its folder. Errors in the log count as
    /// well.
    /// </summary>
    IEnumerable<string> FindErrors();
}
