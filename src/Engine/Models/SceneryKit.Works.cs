/*
 * Builds larger scenery, from cliffs and gravel heaps to cranes, wagons, boats and water towers,
 * with the same _mesh, paints and _random as the rest of the class. The Make methods place boxes,
 * lofts and lathed profiles by fractions of _width, _height and _length, mixed with fixed sizes
 * for details such as wheels. AddCrag and Strut are helpers that leave the paint to their caller;
 * AddCrag also needs the place to be set first, while Strut sets it itself. What blocks the way
 * comes from StopAll, or from Blocks added to Solids where the outline would be too coarse, as
 * with the crane's separate legs. Draws from _random happen in code order, so an extra one changes
 * the shapes after it.
 */
namespace Duskroll.Engine.Models;

// Objects of quarries, harbours and stations.
internal sealed partial class SceneryKit
{
    private void MakeCliff()
    {
        // A length of 17 gives 5 pieces of 3.4. Each crag is made 1.4 times as long as its share,
        // so that neighbours run into each other and leave no gaps despite their random lean.
        var pieces = Math.Max(2, (int)MathF.Round(_length / 3.4f));
        for (var i = 0; i < pieces; i++)
        {
            var z = (((i + 0.5f) / pieces) - 0.5f) * _length;
            var (height, wide) = (_height * _random.Range(0.78f, 1.05f), _length / pieces);
            // Kept in variables because the crag and its ledge must share the same offset and
            // lean.
            var (aside, lean) =
                (_random.Range(-0.15f, 0.15f), new Vector3(_random.Range(-3, 3), _random.Range(-9, 9), _random.Range(-3, 3)));
            _mesh.At(new(aside, 0, z), lean).Paint(MeshBuilder.Scale(_paint, _random.Range(0.86f, 1.08f)));
            AddCrag(_width * 0.94f, wide * 1.4f, height, 0.74f);
            // A ledge half way up catches the light. It hardly juts out, so that tanks that drive along the rock don't drive into it. It
            // leans like the rock and is wider, since corners that only just came through would look like splinters.
            _mesh.At(new(aside, 0, z + _random.Range(-0.5f, 0.5f)), lean).Paint(MeshBuilder.Scale(_trim, _random.Range(0.9f, 1.1f)));
            AddCrag(_width * 1.1f, wide * 1.2f, height * _random.Range(0.3f, 0.55f), 0.93f);
        }
        StopAll();
    }

    /// <summary>A broken block of rock with displaced corners and a slanting top. <paramref name="top"/> is the top's width as a fraction
    /// of the bottom's.</summary>
    private void AddCrag(float width, float length, float height, float top)
    {
        // The foot lies 0.6 below the ground, so that a leaning crag doesn't show a gap under its
        // edge.
        var crag = Solid.Loft(
            Solid.CutRectangle(width, length, width * 0.24f), -0.6f,
            Solid.CutRectangle(width * top, length * 0.78f, width * 0.2f),
            height);
        // All corners of the top lie close to one plane. If each had a height of its own, some would stand out as spikes.
        var slope = new Vector2(_random.Range(-0.3f, 0.3f) / width, _random.Range(-0.3f, 0.3f) / length) * height;
        for (var i = 0; i < crag.Points.Length; i++)
        {
            // Relies on the loft listing the bottom corners first and then the same number of top
            // corners.
            var isTop = i >= crag.Points.Length / 2;
            // The more the top tapers, the further its corners may stray: a top of 0.74 gives
            // 0.117 of the width either way, one of 0.93 about 0.03. Bottom corners stay within
            // 0.05.
            var loose = isTop ? (1 - top) * 0.45f : 0.05f;
            // Reads the corner before it is moved, so the height follows the undisturbed outline.
            // The slope was divided by width and length, which makes the rise a share of the
            // height whatever the size of the crag; neither may be zero.
            var rise = (slope.X * crag.Points[i].X) + (slope.Y * crag.Points[i].Z) + (_random.Range(-0.03f, 0.03f) * height);
            crag.Points[i] += new Vector3(
                _random.Range(-loose, loose) * width, isTop ? rise : 0, _random.Range(-loose, loose) * length);
        }
        // Comes last, so that the mesh gets the corners after they were moved.
        _mesh.Add(crag, 0.12f);
    }

    private void MakeGravel()
    {
        _mesh.At(new(0, 0, 0), new(-90, _random.Range(0, 90), 0)).Paint(_paint).Lathe(
            [
                new(_width * 0.5f, -0.1f), new(_width * 0.4f, _height * 0.28f), new(_width * 0.2f, _height * 0.72f),
                new(_width * 0.06f, _height * 0.97f), new(0, _height),
            ],
            13, (_, side) => 0.94f + (0.03f * (side * 5 % 4)));
        // Loose stones along the edge of the heap, at random angles on an ellipse of the full
        // width and length.
        for (var i = 0; i < 9; i++)
        {
            var turn = _random.Range(0, MathF.Tau);
            var size = _random.Range(0.3f, 0.8f);
            At(MathF.Cos(turn) * _width * 0.5f, size * 0.2f, MathF.Sin(turn) * _length * 0.5f)
                .Paint(MeshBuilder.Scale(_trim, _random.Range(0.9f, 1.1f))).Blob(new(size, size * 0.7f, size), 0.2f, _random, coarse: true);
        }
        // Two blocks follow the slope in steps: a narrow one up to 0.8 of the height, and a wider
        // one that is only 0.7 high for the foot of the heap.
        Solids.Add(new Block(new(0, _height * 0.4f, 0), new(_width * 0.66f, _height * 0.8f, _length * 0.66f)));
        Solids.Add(new Block(new(0, 0.35f, 0), new(_width * 0.86f, 0.7f, _length * 0.86f)));
    }

    /// <summary>A container, or two stacked when it is high enough.</summary>
    private void MakeContainer()
    {
        // A height of 5.4 gives two levels of 2.7. The real height is then shared out evenly, so
        // the stack always ends at _height.
        var levels = Math.Max(1, (int)MathF.Round(_height / 2.7f));
        var height = _height / levels;
        for (var level = 0; level < levels; level++)
            MakeContainer(
                level * height, height,
                level == 0 ? _paint : MeshBuilder.Scale(new Color(level % 2 == 0 ? 0x6E6A58u : 0x4E6266u), _random.Range(0.9f, 1.1f)));
        StopAll();
    }

    private void MakeContainer(float foot, float height, Color paint)
    {
        var middle = foot + (height / 2);
        At(0, middle + 0.05f, 0).Paint(paint).Box(_width * 0.95f, height * 0.95f, _length * 0.985f, 0.02f);
        _mesh.Paint(MeshBuilder.Scale(paint, 0.84f));
        // A length of 6 gives 10 ribs. Below 0.55 there are none, and the loop with its division
        // is skipped.
        var ribs = (int)(_length / 0.55f);
        for (var i = 0; i < ribs; i++)
        {
            var z = (((i + 0.5f) / ribs) - 0.5f) * _length * 0.95f;
            foreach (var side in (ReadOnlySpan<int>)[-1, 1])
                At(side * _width * 0.475f, middle + 0.05f, z).Box(0.07f, height * 0.86f, 0.24f, 0);
        }
        _mesh.Paint(MeshBuilder.Scale(paint, 0.7f));
        foreach (var (x, z) in (ReadOnlySpan<(int, int)>)[(-1, -1), (1, -1), (-1, 1), (1, 1)])
            At(x * (_width - 0.16f) / 2, middle + 0.03f, z * (_length - 0.16f) / 2).Box(0.17f, height + 0.04f, 0.17f, 0.01f);
        _mesh.Paint(_iron);
        // Upright bars at the positive z end only, which sets that end apart from the other.
        foreach (var x in (ReadOnlySpan<float>)[-0.3f, -0.1f, 0.1f, 0.3f])
            At(x * _width, middle, (_length / 2) + 0.01f).Box(0.06f, height * 0.84f, 0.07f, 0);
    }

    private void MakeCrane()
    {
        var (half, deck) = (_width / 2 * 0.86f, _height * 0.62f);
        foreach (var (x, z) in (ReadOnlySpan<(int, int)>)[(-1, -1), (1, -1), (-1, 1), (1, 1)])
        {
            At(x * half, deck / 2, z * half).Paint(_paint).Box(0.5f, deck, 0.5f, 0.04f);
            At(x * half, 0.35f, z * half).Paint(_trim).Box(1, 0.7f, 1.4f, 0.05f);
            // Each leg gets its own block, so the space between the legs stays free.
            Solids.Add(new Block(new(x * half, 2, z * half), new(1, 4, 1.4f)));
        }
        _mesh.Paint(MeshBuilder.Scale(_paint, 0.9f));
        foreach (var side in (ReadOnlySpan<int>)[-1, 1])
        {
            At(side * half, deck, 0).Box(0.5f, 0.6f, _width * 0.95f);
            At(0, deck, side * half).Box(_width * 0.95f, 0.6f, 0.5f);
            // Rises from one leg's foot to the top of the next, one brace on each side.
            Strut(new(side * half, 0.8f, -half), new(side * half, deck, half));
        }
        At(0, deck + 1.7f, -0.6f).Paint(_paint).Box(2.4f, 2.6f, 3.4f, 0.08f);
        At(0, deck + 2, 1.15f).Paint(_litGlass).Box(1.9f, 0.9f, 0.1f, 0);
        At(0, deck + 3.1f, -0.6f).Paint(_trim).Box(2.7f, 0.2f, 3.7f);
        // The jib with its load.
        var (root, tip) = (new Vector3(0, deck + 2.2f, 1), new Vector3(0, _height * 1.12f, _width * 1.7f));
        _mesh.Paint(_paint);
        foreach (var side in (ReadOnlySpan<float>)[-0.6f, 0.6f])
            Strut(root + new Vector3(side, 0, 0), tip + new Vector3(side * 0.3f, 0, 0));
        for (var i = 1; i < 9; i++)
            _mesh.At(Vector3.Lerp(root, tip, i / 9f), default).Box(1.2f - (i * 0.09f), 0.1f, 0.1f, 0);
        _mesh.Paint(_iron);
        Strut(new(0, deck + 4.6f, -1.4f), tip, 0.07f);
        Strut(new(0, deck + 3, -1.4f), new(0, deck + 4.7f, -1.4f), 0.2f);
        // Changing only Y keeps the rope plumb below the tip. It ends inside the load, whose
        // middle is slightly lower.
        Strut(tip, tip with { Y = _height * 0.42f }, 0.06f);
        _mesh.At(tip with { Y = _height * 0.4f }, default).Box(0.5f, 0.7f, 0.4f, 0.05f);
    }

    private void MakeWagon()
    {
        const float Floor = 1.05f;
        foreach (var end in (ReadOnlySpan<int>)[-1, 1])
        {
            foreach (var axle in (ReadOnlySpan<float>)[-0.9f, 0.9f])
            {
                // The turn by 90 degrees lays the rod across the wagon as a wheel. Two ends, two
                // axles and two sides make 8 wheels, and their paint also serves for the frames,
                // buffers and floor that follow.
                foreach (var side in (ReadOnlySpan<int>)[-1, 1])
                    _mesh.At(new(side * 0.78f, 0.46f, (end * _length * 0.32f) + axle), new(0, 90, 0)).Paint(_trim).Rod(0.45f, 0.14f, 10);
            }
            At(0, 0.6f, end * _length * 0.32f).Box(1.3f, 0.34f, 2.4f, 0.03f);
            foreach (var side in (ReadOnlySpan<float>)[-0.8f, 0.8f])
                _mesh.At(new(side, Floor - 0.1f, end * ((_length / 2) + 0.14f)), default).Rod(0.16f, 0.34f, 8);
        }
        At(0, Floor - 0.1f, 0).Box(_width * 0.9f, 0.24f, _length, 0.02f);
        // What remains above the floor after 0.35 for the roof, so _height must be more than 1.4.
        // At a height of 4 the body is 2.6 tall and the roof ends at 3.95.
        var body = _height - Floor - 0.35f;
        At(0, Floor + (body / 2), 0).Paint(_paint).Box(_width * 0.94f, body, _length * 0.97f, 0.03f);
        _mesh.Paint(MeshBuilder.Scale(_paint, 0.82f));
        // Counts to 8 inclusive for nine ribs, so that both ends of the body get one.
        for (var i = 0; i <= 8; i++)
        {
            foreach (var side in (ReadOnlySpan<int>)[-1, 1])
                At(side * _width * 0.475f, Floor + (body / 2), ((i / 8f) - 0.5f) * _length * 0.95f).Box(0.07f, body, 0.12f, 0);
        }
        // The door stands out further than the ribs, so it covers those behind it.
        foreach (var side in (ReadOnlySpan<int>)[-1, 1])
            At(side * _width * 0.49f, Floor + (body * 0.48f), 0.3f).Paint(MeshBuilder.Scale(_paint, 1.12f))
                .Box(0.08f, body * 0.92f, _length * 0.24f, 0.01f);
        _mesh.At(new(0, Floor + body, 0), default).Paint(_trim).Add(
            Solid.Extrude(
                [new(-_length * 0.49f, 0), new(-_length * 0.49f, 0.3f), new(_length * 0.49f, 0.3f), new(_length * 0.49f, 0)],
                _width * 0.86f),
            0.1f);
        StopAll();
    }

    private void MakeWaterTower()
    {
        var (half, deck) = (_width * 0.36f, _height * 0.56f);
        foreach (var (x, z) in (ReadOnlySpan<(int, int)>)[(-1, -1), (1, -1), (-1, 1), (1, 1)])
        {
            _mesh.Paint(_trim);
            // The legs lean inwards, from 1.25 times half at the ground to 0.9 times at the tank.
            Strut(new(x * half * 1.25f, 0, z * half * 1.25f), new(x * half * 0.9f, deck, z * half * 0.9f), 0.26f);
        }
        foreach (var side in (ReadOnlySpan<int>)[-1, 1])
        {
            Strut(new(side * half * 1.2f, 0.5f, -half * 1.2f), new(side * half, deck * 0.9f, half), 0.1f);
            Strut(new(-half * 1.2f, 0.5f, side * half * 1.2f), new(half, deck * 0.9f, side * half), 0.1f);
        }
        var radius = _width / 2;
        _mesh.At(new(0, deck, 0), new(-90, 0, 0)).Paint(_paint).Lathe(
            [new(0, 0), new(radius, 0), new(radius, _height * 0.32f), new(radius * 1.08f, _height * 0.32f), new(0, _height * 0.46f)],
            12, (part, side) => part == 1 && side % 2 == 0 ? 0.93f : part >= 3 ? 0.7f : 1);
        _mesh.At(new(0, deck * 0.5f, 0), new(-90, 0, 0)).Paint(_iron).Rod(0.18f, deck, 7);
        // One block for the whole space between the legs, unlike the crane.
        Solids.Add(new Block(new(0, 2, 0), new(half * 2.6f, 4, half * 2.6f)));
        // Between the legs, they and the tank would cover half of the picture.
        var (bottom, top) = (2.4f, _height * 0.9f);
        Roofs.Add((new(new(0, (bottom + top) / 2, 0), new(_width, top - bottom, _width)), default));
    }

    private void MakeBoat()
    {
        Vector2[] deck =
        [
            new(-_width * 0.42f, -_length * 0.46f), new(-_width / 2, 0), new(-_width * 0.3f, _length * 0.36f), new(0, _length / 2),
            new(_width * 0.3f, _length * 0.36f), new(_width / 2, 0), new(_width * 0.42f, -_length * 0.46f),
        ];
        // Keel and inner outline are scaled from the deck, so all have the same corners in the
        // same order for the lofts. The bow is the single point at positive z.
        var keel = deck.Select(p => p * new Vector2(0.5f, 0.86f)).ToArray();
        var inner = deck.Select(p => p * 0.84f).ToArray();
        // A ship stays upright and sinks by 0.35 of its height, while a boat lies tilted just
        // above the ground. For a ship the two draws are skipped.
        var lean = IsShip ? default : new Vector3(0, _random.Range(-8, 8), _random.Range(-9, 9));
        var keelAt = IsShip ? -0.35f * _height : 0.05f;
        _mesh.At(new(0, keelAt, 0), lean).Paint(_paint).Add(Solid.Loft(keel, 0, deck, _height * 0.8f), 0.03f);
        _mesh.At(new(0, keelAt, 0), lean).Paint(MeshBuilder.Scale(_trim, 0.62f)).Add(
            Solid.Loft(inner, _height * 0.8f, inner, _height * 0.815f), 0);
        _mesh.Paint(_trim);
        if (IsShip)
            MakeBridge(keelAt + (_height * 0.8f));
        foreach (var z in (ReadOnlySpan<float>)[-0.28f, 0.02f, 0.24f])
        {
            // Thwarts for boats only, in the trim paint set above. The foremost is shorter because
            // the hull narrows towards the bow.
            if (!IsShip)
                _mesh.At(new(0, _height * 0.92f, z * _length), lean).Box(_width * (z > 0.2f ? 0.6f : 0.9f), 0.08f, 0.4f, 0.01f);
        }
        StopAll(0.9f);
    }

    /// <summary>The superstructure at a ship's stern, with its funnel, and hatches in front of it.</summary>
    private void MakeBridge(float deck)
    {
        // The heights below are fixed sizes above the deck, while widths and lengths mostly follow
        // the ship. The lower house ends 2.4 above the deck, exactly where the upper one starts.
        var (width, stern) = (_width * 0.56f, -_length * 0.32f);
        At(0, deck + 1.2f, stern).Paint(new(0xCFC8B8)).Box(width, 2.4f, _length * 0.15f, 0.06f);
        At(0, deck + 3.3f, stern + 0.4f).Box(width * 0.8f, 1.8f, _length * 0.09f, 0.06f);
        // Slightly larger than the upper house on all four sides, so it shows as a band of windows
        // around it.
        At(0, deck + 3.5f, stern + 0.4f).Paint(_litGlass).Box(width * 0.82f, 0.5f, (_length * 0.09f) + 0.1f, 0);
        _mesh.At(new(0, deck + 3.4f, stern - (_length * 0.05f)), new(90, 0, 0)).Paint(_trim).Rod(0.6f, 3, 10);
        foreach (var z in (ReadOnlySpan<float>)[-0.1f, 0.08f, 0.24f])
            At(0, deck + 0.25f, z * _length).Paint(MeshBuilder.Scale(_trim, 0.8f)).Box(width * 0.85f, 0.5f, _length * 0.12f, 0.05f);
    }

    private void MakeTruck()
    {
        // Two axles under the bed and one under the cab; the front is at positive z.
        foreach (var z in (ReadOnlySpan<float>)[-0.34f, -0.16f, 0.32f])
        {
            foreach (var side in (ReadOnlySpan<int>)[-1, 1])
                _mesh.At(new(side * _width * 0.42f, 0.5f, z * _length), new(0, 90, 0)).Paint(_trim).Rod(0.5f, 0.34f, 10);
        }
        At(0, 0.85f, 0).Box(_width * 0.5f, 0.3f, _length * 0.96f, 0.02f);
        var (bed, back) = (_length * 0.58f, -_length * 0.2f);
        At(0, 1.12f, back).Paint(_paint).Box(_width, 0.16f, bed, 0.02f);
        foreach (var side in (ReadOnlySpan<int>)[-1, 1])
        {
            At(side * _width * 0.48f, 1.6f, back).Paint(Vary(_paint)).Box(0.1f, 0.85f, bed, 0.02f);
            At(0, 1.6f, back + (side * bed * 0.49f)).Box(_width, 0.85f, 0.1f, 0.02f);
        }
        At(0, 1.75f, back).Paint(new Color(0x9A8D78)).Blob(new(_width * 0.86f, 1.1f, bed * 0.9f), 0.1f, _random);
        var cab = _length * 0.3f;
        // The loft starts 0.75 below this place and ends at _height - 1.65 above it, so the cab's
        // roof lies exactly at _height. It tapers upwards, and the windscreen leans back to match.
        At(0, 1.65f, cab).Paint(_paint).Add(
            Solid.Loft(
                Solid.Rectangle(_width * 0.94f, _length * 0.24f), -0.75f, Solid.Rectangle(_width * 0.84f, _length * 0.18f),
                _height - 1.65f),
            0.07f);
        _mesh.At(new(0, 2.05f, cab + (_length * 0.107f)), new(-8, 0, 0)).Paint(_glass).Box(_width * 0.74f, 0.62f, 0.05f, 0.01f);
        At(0, 1.2f, _length * 0.45f).Paint(_paint).Box(_width * 0.8f, 0.75f, _length * 0.1f, 0.06f);
        foreach (var side in (ReadOnlySpan<int>)[-1, 1])
            At(side * _width * 0.3f, 1.2f, _length * 0.505f).Paint(_litGlass).Box(0.26f, 0.26f, 0.05f, 0.01f);
        StopAll();
    }

    private void MakePipes()
    {
        // Three pipes side by side, spaced 2.04 radii, take up 6.08 radii, so 6.2 leaves a little
        // room within the width.
        var radius = _width / 6.2f;
        for (var row = 0; row < 3; row++)
        {
            for (var i = 0; i < 3 - row; i++)
            {
                // Each row shifts by half a pipe, with x factors of -1, 0, 1, then -0.5, 0.5, then
                // 0. A rise of 1.76 radii puts pipes of neighbouring rows about 2.03 radii apart,
                // just enough not to cut into each other.
                var at = new Vector3((i + (row / 2f) - 1) * radius * 2.04f, radius + (row * radius * 1.76f), _random.Range(-0.25f, 0.25f));
                // A pipe that is closed at one end.
                _mesh.At(at, default).Paint(Vary(_paint)).Lathe(
                    [
                        new(0, -_length * 0.47f), new(radius * 0.8f, -_length * 0.47f),
                        new(radius * 0.8f, -_length / 2), new(radius, -_length / 2),
                        new(radius, _length / 2), new(radius * 0.8f, _length / 2),
                        new(radius * 0.8f, _length * 0.3f), new(0, _length * 0.3f),
                    ],
                    10, (part, _) => part switch { 0 or 1 => 0.79f, >= 5 => 0.35f, _ => 1 });
            }
        }
        StopAll(0.94f);
    }

    private void MakeDeadTree()
    {
        _mesh.Paint(_paint);
        Strut(Vector3.Zero, new(0.2f, _height * 0.62f, 0), 0.42f);
        for (var i = 0; i < 6; i++)
        {
            // Steps of 137 degrees spread the branches without lining them up: 0, 137, 274, 51,
            // 188 and 325, each with a small random turn.
            var turn = (i * 137 * Maths.ToRadians) + _random.Range(-0.3f, 0.3f);
            var from = new Vector3(0.16f, _height * (0.3f + (i * 0.06f)), 0);
            var to = from + new Vector3(
                MathF.Cos(turn) * _width * 0.42f, _height * _random.Range(0.14f, 0.32f), MathF.Sin(turn) * _width * 0.42f);
            Strut(from, to, 0.16f);
            // A twig leaves the branch at 60% of its length and bends off sideways, since (sin,
            // -cos) is at right angles to the branch's direction (cos, sin).
            Strut(Vector3.Lerp(from, to, 0.6f), to + new Vector3(MathF.Sin(turn) * 0.7f, 0.5f, -MathF.Cos(turn) * 0.7f), 0.08f);
        }
        Solids.Add(new Block(new(0, 1.5f, 0), new(0.6f, 3, 0.6f)));
    }

    private void MakePlatform()
    {
        // Stops 0.12 below the top. The plates reach 0.16 down, so they overlap it by 0.04 and the
        // body shows through the gaps of 0.03 between them.
        At(0, (_height / 2) - 0.06f, 0).Paint(_paint).Box(_width * 0.94f, _height - 0.12f, _length, 0.03f);
        var plates = Math.Max(2, (int)MathF.Round(_length / 2));
        for (var i = 0; i < plates; i++)
            At(0, _height - 0.08f, (((i + 0.5f) / plates) - 0.5f) * _length).Paint(Vary(_trim)).Box(
                _width, 0.16f, (_length / plates) - 0.03f, 0.02f);
        foreach (var side in (ReadOnlySpan<int>)[-1, 1])
            At(side * _width * 0.43f, _height + 0.005f, 0).Paint(new Color(0xC9B98C)).Box(0.14f, 0.02f, _length, 0);
        StopAll();
    }

    /// <summary>A beam between two points.</summary>
    private void Strut(Vector3 from, Vector3 to, float thick = 0.16f)
    {
        // The points must differ, as the beam takes its direction and length from their
        // difference. Vertical beams such as the crane's rope come through here too.
        var way = to - from;
        // Turns the box about its middle first and then moves it to the midpoint; in the other
        // order the turn would swing it around the origin. The place stays set on the mesh
        // afterwards.
        _mesh.Place = Matrix4x4.CreateFromQuaternion(Maths.LookRotation(way)) * Matrix4x4.CreateTranslation((from + to) / 2);
        _mesh.Box(thick, thick, way.Length(), MathF.Min(0.02f, thick / 8));
    }
}
