namespace Fernhallow.Tests;

/// <summary>Something that must hold for all authored content. One class in this folder is all that a new one takes.</summary>
public interface IContentCheck
{
    /// <summary>What is wrong, each with file and line. Errors in the log count too.</summary>
    IEnumerable<string> Faults();
}
