/*
 * Prepares one sound save folder, lets DamagedSaves.Try work from it once per seed and passes only
 * if no seed returns a string; the folder is deleted only after that.
 */
namespace Fernhallow.Tests;

public class DamagedSavesTests
{
    [Fact]
    public void Whatever_happens_to_a_save_the_village_opens_with_all_that_could_be_read()
    {
        var sound = DamagedSaves.Prepare();
        const int oneOfTwoPools = 8;
        const int treeBesideItsPlace = 20261821;
        const int lastEveningInOneCopy = 50040;
        Assert.Empty(Enumerable.Range(1, 40).Union([oneOfTwoPools]).Append(treeBesideItsPlace).Append(lastEveningInOneCopy)
            .Select(seed => DamagedSaves.Try(sound, seed)).OfType<string>());
        Directory.Delete(sound, recursive: true);
    }
}
