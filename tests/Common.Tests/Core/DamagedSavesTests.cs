/*
 * Tries the seeds 1 to 40 on one prepared save; each text that Try returns counts as a failure.
 */
namespace Fernhallow.Tests;

public class DamagedSavesTests
{
    [Fact]
    public void The_village_opens_with_all_readable_values_of_a_damaged_save()
    {
        var intact = DamagedSaves.Prepare();
        Assert.Empty(Enumerable.Range(1, 40).Select(seed => DamagedSaves.Try(intact, seed)).OfType<string>());
        Directory.Delete(intact, recursive: true);
    }
}
