/*
 * Checks that DovrinMatSetFloatValue needs both a material and a name: the two calls that lack one
 * of them must neither throw nor change the stored 0.4.
 */
namespace Fernhallow.Tests;

public sealed class FeedbackTests
{
    [Fact]
    public void A_sprite_parameter_is_only_set_if_its_name_is_given()
    {
        var shared = new SpriteParameters();
        new DovrinMatFloatController { material = shared, floatName = SpriteParameters.Wave }.DovrinMatSetFloatValue(0.4f);
        new DovrinMatFloatController { material = shared }.DovrinMatSetFloatValue(0.9f);
        new DovrinMatFloatController { floatName = SpriteParameters.Wave }.DovrinMatSetFloatValue(0.9f);
        Assert.Equal(0.4f, Assert.Single(shared).Value);
    }
}
