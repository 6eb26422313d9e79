namespace Fernhallow.Tests;

/// <summary>Something that must hold for all authored content. One class in this folder is all that a new one takes.</summary>
public interface IContentCheck
{
    /// <summary>What is wrong, each with file and line in front; the folders of a file are added. Errors in the log count too.</summary>
    IEnumerable<string> FindErrors();
}
