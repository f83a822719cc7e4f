/*
 * Builds the meshes of walls, fences, trees, wells and similar scenery out of boxes, lathed
 * profiles, lofts and blobs. The Make methods take their measurements from _width (x), _height (y)
 * and _length (z), with the ground at y = 0, and add their parts to the shared _mesh. Paint stays
 * in force on that mesh until the next Paint, so the order of the parts decides their colours.
 * After its shapes a method calls StopAll or adds its own Block to Solids; only MakeBush and the
 * helper MakeCrate do neither.
 */
namespace Duskroll.Engine.Models;

internal sealed partial class SceneryKit
{
    private void MakeWall()
    {
        // Max keeps at least one piece, so the divisions below hold for a very short wall. A
        // length of 8 gives 5 pieces with centres at z = -3.2, -1.6, 0, 1.6 and 3.2.
        var pieces = Math.Max(1, (int)MathF.Round(_length / 1.6f));
        for (var i = 0; i < pieces; i++)
        {
            var z = (((i + 0.5f) / pieces) - 0.5f) * _length;
            // Drawn once per piece, since the trim must sit on the same height as the box under
            // it.
            var height = _height * _random.Range(0.94f, 1);
            At(0, height / 2, z).Paint(MeshBuilder.Scale(_paint, _random.Range(0.93f, 1.05f))).Box(
                _width * _random.Range(0.94f, 1), height, (_length / pieces) + 0.01f, 0.06f);
            At(0, height + 0.05f, z).Paint(_trim).Box(_width + 0.14f, 0.14f, (_length / pieces) - 0.03f, 0.04f);
        }
        StopAll();
    }

    private void MakeSandbags()
    {
        var rows = Math.Max(2, (int)(_height / 0.26f));
        var bags = Math.Max(2, (int)(_length / 0.72f));
        for (var row = 0; row < rows; row++)
        {
            // Odd rows have one bag less and shift by half a bag, so that joints don't line up.
            // With 4 bags the centres lie at -1.5, -0.5, 0.5 and 1.5 bag lengths in even rows and
            // at -1, 0 and 1 in odd ones.
            for (var i = 0; i < bags - (row % 2); i++)
            {
                var z = (i + 0.5f + (row % 2 / 2f) - (bags / 2f)) * _length / bags;
                _mesh.At(
                    new(_random.Range(-0.04f, 0.04f), (row + 0.5f) * _height / rows, z),
                    new(_random.Range(-4, 4), _random.Range(-7, 7), 0))
                    .Paint(MeshBuilder.Scale(row % 2 == 0 ? _paint : _trim, _random.Range(0.92f, 1.06f)))
                    .Box(_width * Maths.Lerp(1, 0.62f, (float)row / rows), (_height / rows) + 0.07f, (_length / bags) + 0.05f, 0.13f);
            }
        }
        StopAll();
    }

    private void MakeBarrier()
    {
        // Three beams, 120 degrees apart and tilted by 45, cross at one point. Each is two flat
        // boxes at right angles, which gives a cross-shaped section.
        Vector3[] angles = [new(45, 45, 0), new(45, 165, 0), new(45, 285, 0)];
        foreach (var turn in angles)
        {
            _mesh.At(new(0, _height * 0.46f, 0), turn).Paint(_paint).Box(0.2f, 0.06f, _height * 1.35f, 0.01f);
            _mesh.At(new(0, _height * 0.46f, 0), turn).Paint(_trim).Box(0.06f, 0.2f, _height * 1.35f, 0.01f);
        }
        StopAll(0.8f);
    }

    /// <summary>
    /// The foot is the middle of the crate's underside and the turn is in degrees. The caller has
    /// to call StopAll.
    /// </summary>
    private void MakeCrate(Vector3 foot, float size, float turn)
    {
        var middle = foot + new Vector3(0, size / 2, 0);
        _mesh.At(middle, new(0, turn, 0)).Paint(Vary(_paint)).Box(size * 0.94f, size * 0.94f, size * 0.94f, 0.01f);
        _mesh.Paint(_trim);
        // At only turns a beam about its own middle, so the offset from the crate's middle has to
        // be turned separately by the same angle.
        var turned = Maths.Euler(0, turn, 0);
        for (var i = 0; i < 4; i++)
        {
            // Runs through the four sign pairs. With one beam along each axis per pair, that makes
            // the 12 edges.
            var (x, z) = (i % 2 == 0 ? -1 : 1, i < 2 ? -1 : 1);
            _mesh.At(middle + Vector3.Transform(new Vector3(x, 0, z) * size * 0.46f, turned), new(0, turn, 0))
                .Box(size * 0.1f, size, size * 0.1f, 0);
            _mesh.At(middle + Vector3.Transform(new Vector3(0, x, z) * size * 0.46f, turned), new(0, turn, 0))
                .Box(size, size * 0.1f, size * 0.1f, 0);
            _mesh.At(middle + Vector3.Transform(new Vector3(x, z, 0) * size * 0.46f, turned), new(0, turn, 0))
                .Box(size * 0.1f, size * 0.1f, size, 0);
        }
    }

    private void MakeCrates()
    {
        var size = _height / 2.05f;
        MakeCrate(new(-size * 0.54f, 0, size * 0.3f), size, 4);
        MakeCrate(new(size * 0.56f, 0, size * 0.5f), size * 0.96f, -9);
        MakeCrate(new(0, 0, -size * 0.72f), size, 14);
        // Stands on the three others, so its foot is one crate size up.
        MakeCrate(new(-size * 0.05f, size, 0), size, 23);
        StopAll(0.92f);
    }

    private void MakeBarrel()
    {
        var radius = _width / 2;
        // Lathe points are (radius, position along the axis), and the turn by -90 degrees sets the
        // axis upright. Starting and ending at radius 0 closes the bottom and the lid.
        _mesh.At(new(0, _height / 2, 0), new(-90, 0, 0)).Paint(_paint).Lathe(
        [
            new(0, -_height / 2), new(radius * 0.93f, -_height / 2), new(radius, -_height * 0.46f), new(radius, -_height * 0.2f),
            new(radius * 1.06f, -_height * 0.17f),
            new(radius, -_height * 0.14f), new(radius, _height * 0.14f), new(radius * 1.06f, _height * 0.17f),
            new(radius, _height * 0.2f), new(radius, _height * 0.46f),
            new(radius * 0.93f, _height / 2), new(0, _height / 2),
        ], 12);
        StopAll();
    }

    private void MakeFence()
    {
        // One post more than there are gaps, and at least 2, as the division by posts - 1 needs. A
        // length of 8 gives 6 posts from z = -4 to 4.
        var posts = Math.Max(2, (int)MathF.Round(_length / 1.6f) + 1);
        for (var i = 0; i < posts; i++)
        {
            var z = (((float)i / (posts - 1)) - 0.5f) * _length;
            _mesh.At(new(0, _height / 2, z), new(_random.Range(-3, 3), 0, _random.Range(-4, 4))).Paint(Vary(_trim))
                .Box(0.16f, _height, 0.16f, 0.02f);
        }
        foreach (var part in (ReadOnlySpan<float>)[0.42f, 0.8f])
            _mesh.At(new(0.09f, _height * part, 0), new(_random.Range(-0.6f, 0.6f), 0, 0)).Paint(Vary(_paint))
                .Box(0.05f, 0.15f, _length, 0.01f);
        StopAll();
    }

    private void MakeTree()
    {
        var trunk = _height * 0.5f;
        _mesh.At(new(0, trunk / 2, 0), new(-90, 0, 0)).Paint(_trim).Lathe(
            [new(0.34f, -trunk / 2), new(0.24f, -trunk * 0.3f), new(0.17f, trunk / 2)], 7);
        var crowns = _random.Range(4, 6);
        for (var i = 0; i < crowns; i++)
        {
            var angle = i * MathF.Tau / crowns;
            // The first blob is the top of the crown, right above the trunk. The others stand
            // around it, lower down.
            var aside = i == 0 ? 0 : _width * 0.2f;
            var size = _width * _random.Range(0.5f, 0.66f);
            At(MathF.Cos(angle) * aside, (_height * (i == 0 ? 0.8f : _random.Range(0.56f, 0.7f))), MathF.Sin(angle) * aside)
                .Paint(MeshBuilder.Scale(_paint, _random.Range(0.88f, 1.1f))).Blob(new(size, size * 0.82f, size), 0.12f, _random);
        }
        // Covers just the trunk, from the ground to a height of 3, and leaves the crown out.
        Solids.Add(new Block(new(0, 1.5f, 0), new(0.6f, 3, 0.6f)));
    }

    private void MakePine()
    {
        _mesh.At(new(0, _height * 0.14f, 0), new(-90, 0, 0)).Paint(_trim).Lathe(
            [new(0.26f, -_height * 0.14f), new(0.2f, _height * 0.14f)], 6);
        // Four cones, each 0.3 of the height tall but only 0.19 above the last, so they overlap.
        // Their feet are at 0.16, 0.35, 0.54 and 0.73 of the height, and the radius shrinks by a
        // fifth of the lowest one's each time.
        for (var i = 0; i < 4; i++)
        {
            var radius = _width / 2 * (1 - (i * 0.2f));
            var foot = _height * (0.16f + (i * 0.19f));
            _mesh.At(new(0, foot, 0), new(-90, _random.Range(0, 60), 0)).Paint(MeshBuilder.Scale(_paint, 0.9f + (i * 0.07f)))
                .Lathe([new(0, _height * 0.03f), new(radius, 0), new(radius * 0.42f, _height * 0.14f), new(0, _height * 0.3f)], 8);
        }
        Solids.Add(new Block(new(0, 1.5f, 0), new(0.6f, 3, 0.6f)));
    }

    private void MakeBush()
    {
        for (var i = 0; i < 3; i++)
        {
            var size = _width * _random.Range(0.5f, 0.75f);
            At(_random.Range(-0.22f, 0.22f) * _width, size * 0.32f, _random.Range(-0.22f, 0.22f) * _length)
                .Paint(MeshBuilder.Scale(_paint, _random.Range(0.88f, 1.1f))).Blob(
                    new(size, size * _height / _width * 1.1f, size), 0.14f, _random);
        }
    }

    private void MakeRock()
    {
        // Sets no paint, so it takes the colour that is in force on the mesh when the method is
        // called.
        At(0, _height * 0.32f, 0).Blob(new(_width, _height * 1.3f, _length), 0.17f, _random);
        At(_width * 0.42f, _height * 0.1f, _length * 0.2f).Paint(MeshBuilder.Scale(_paint, 0.92f))
            .Blob(new Vector3(_width, _height, _length) * 0.42f, 0.2f, _random, coarse: true);
        StopAll(0.82f);
    }

    private void MakeWell()
    {
        var radius = _width / 2;
        _mesh.At(new(0, 0.5f, 0), new(-90, 0, 0)).Paint(_paint).Lathe(
            [new(radius, -0.5f), new(radius, 0.5f), new(radius * 0.74f, 0.5f), new(radius * 0.74f, -0.2f), new(0, -0.2f)],
            10,
            (part, _) => part >= 2 ? 0.4f : 1);
        foreach (var side in (ReadOnlySpan<int>)[-1, 1])
            At(side * radius * 0.86f, 1.4f, 0).Paint(_wood).Box(0.14f, 1.5f, 0.14f, 0.01f);
        _mesh.At(new(0, 1.6f, 0), new(0, 90, 0)).Rod(0.09f, _width * 0.9f, 7);
        MakeRoof(new(0, 2, 0), _width * 1.05f, _length * 0.7f, 0.5f, 0.14f);
        StopAll();
    }

    private void MakeLampPost()
    {
        _mesh.At(new(0, _height / 2, 0), new(-90, 0, 0)).Paint(_paint).Lathe(
            [new(0.15f, -_height / 2), new(0.08f, -_height * 0.44f), new(0.05f, _height / 2)], 7);
        // Reaches from just behind the post to x = 0.895, past the lamp at 0.85, and keeps the
        // post's paint.
        At(0.42f, _height - 0.06f, 0).Box(0.95f, 0.07f, 0.07f, 0);
        At(0.85f, _height - 0.3f, 0).Paint(_iron).Add(
            Solid.Loft(Solid.Rectangle(0.4f, 0.4f), 0.06f, Solid.Rectangle(0.12f, 0.12f), 0.24f), 0.01f);
        At(0.85f, _height - 0.36f, 0).Paint(_trim).Box(0.26f, 0.24f, 0.26f, 0.02f);
        // Only the post is covered; the arm and the lamp hang outside the block.
        Solids.Add(new Block(new(0, 1.5f, 0), new(0.35f, 3, 0.35f)));
    }

    private void MakeHaystack()
    {
        // The profile is open at the bottom, where it stands on the ground, and closes at the top
        // with radius 0.
        _mesh.At(new(0, 0, 0), new(-90, 0, 0)).Paint(_paint).Lathe(
            [
                new(_width * 0.46f, 0), new(_width * 0.5f, _height * 0.3f), new(_width * 0.42f, _height * 0.62f),
                new(_width * 0.2f, _height * 0.9f), new(0, _height),
            ],
            9, (_, side) => side % 2 == 0 ? 0.94f : 1.04f);
        StopAll(0.9f);
    }
}
